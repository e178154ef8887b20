using System.Numerics;
using Newtonsoft.Json;

namespace Amberlea.Garden;

/// <summary>An ornament for the garden, drawn as pictures or as a moving figure, one for each direction that it can face.</summary>
/// <param name="Sprites">The picture's key, such as "DECORATION_001_LEFT", and the ground it covers.</param>
/// <param name="Skeletons">The figure's key, and how it moves.</param>
public sealed record DecorationData(
    ID ID,
    string Name,
    string Description,
    RarityType Rarity,
    ItemAmount? StoreCost,
    StoreItemSpotDisplayType? StoreDisplayType,
    IReadOnlyDictionary<string, ID>? Sprites,
    IReadOnlyDictionary<string, DecorationAnimationData>? Skeletons) : BaseData(ID)
{
    [JsonIgnore]
    public bool IsAnimated => Skeletons?.Count > 0;

    [JsonIgnore]
    public bool IsRotatable => Skeletons?.Count > 1 || Sprites?.Count > 1;

    /// <param name="rotationID">The decoration's ID with a direction, such as "DECORATION_001_LEFT".</param>
    /// <returns>Nothing if it can't face that way.</returns>
    public ID? TryGetFootprintID(string rotationID) =>
        IsAnimated ? Skeletons!.GetValueOrDefault(rotationID).FootprintID : Sprites?.GetValueOrDefault(rotationID);

    public ID GetSkinName(string rotationID) => AnimationOf(rotationID, "Skin").SkinName;

    public ID GetAnimationName(string rotationID) => AnimationOf(rotationID, "Animation").AnimationName;

    public Vector2 GetOffset(string rotationID) => AnimationOf(rotationID, "Vector Offset").Offset;

    private DecorationAnimationData AnimationOf(string rotationID, string wanted) =>
        !IsAnimated ? throw new InvalidOperationException($"Skeleton data was asked of the static decoration {ID}.")
        : Skeletons!.TryGetValue(rotationID, out var animation) ? animation
        : throw new ArgumentException($"{wanted} data not found for rotation ID {rotationID}", nameof(rotationID));
}

public readonly record struct DecorationAnimationData(ID FootprintID, ID SkinName, ID AnimationName, Vector2 Offset);
