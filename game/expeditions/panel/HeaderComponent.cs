/*
 * Paints the caption in the colour of the expedition's type and sets the key that names this type.
 */
using Quillon.Keystrand.Localisation;

namespace Amberlea.Expeditions;

/// <summary>Names the kind of an expedition on the panel's ribbon, in the colour of that kind.</summary>
public sealed class HeaderComponent : Component
{
    [Inject] private readonly ExpeditionColours _expeditionColours = null!;

    public required LocalisedText Caption { get; init; }

    public void Setup(Expedition expedition)
    {
        Caption.Paint(letters: null, _expeditionColours.GetBackground(expedition.ExpeditionType));
        // The guarded arm has to come first: a story whose location ID contains BUILDING_HOUSE
        // gets PROJECT_PLURAL, and any other story falls through to EXPEDITION_QUEST, as does
        // Unknown.
        Caption.SetKeyAndUpdate(expedition.ExpeditionType switch
        {
            ExpeditionType.STORY when expedition.LocationID.Value.Contains("BUILDING_HOUSE", StringComparison.Ordinal) => "PROJECT_PLURAL",
            ExpeditionType.STORY or ExpeditionType.Unknown => "EXPEDITION_QUEST",
            ExpeditionType.DISCOVERY => "EXPEDITION_DISCOVERY",
            ExpeditionType.SITE => "EXPEDITION_FORAGING",
            ExpeditionType.GENERATED => "EXPEDITION_OPPORTUNITY",
        });
    }
}
