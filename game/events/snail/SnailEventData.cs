namespace Amberlea.Events;

/// <summary>The lost property in Pockets's shell: all of the base pool, and some of the others.</summary>
public sealed record SnailEventData(
    ID ID,
    IReadOnlyList<ID> BasePool,
    IReadOnlyList<ID> ItemPool,
    IReadOnlyList<ID> DecorationPool) : BaseData(ID);
