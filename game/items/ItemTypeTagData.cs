namespace Amberlea.Items;

/// <summary>A kind of item that somebody may ask for, such as "something sweet".</summary>
public sealed record ItemTypeTagData(ID ID, string ItemTypeRequestText) : BaseData(ID);
