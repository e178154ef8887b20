namespace Amberlea.Collection;

/// <summary>A group of scenes that the collection book can play again.</summary>
public sealed record CutsceneCollectionData(ID ID, string Name, IReadOnlyList<CutsceneInfoData> CutsceneList) : BaseData(ID);

public readonly record struct CutsceneInfoData(ID CutsceneID, string CutsceneTitle);
