/*
 * Chooses localisation keys and leaves looking them up and showing them to the caller. Greeting
 * tries its cases from the top, so a first sight of the event wins over a first sight of the
 * variation. It returns null for the two craft variations, which callers must expect.
 */
using Quillon.Extensions;
using static Amberlea.Events.ShipmentEventModel;

namespace Amberlea.Events;

/// <summary>The keys of what Zuduvev says at his stall.</summary>
public static class ZuduvevLines
{
    private static readonly string[] FAIR_GREETINGS = Numbered("CUTSCENE_SHIPMENT_CROPONLY_RETURN_001_INTRO_ZUDUVEV_", ending: "_RETURN");
    /// <summary>
    /// The empty ending leaves the bare number last, as in "..._ZUDUVEV_03".
    /// </summary>
    private static readonly string[] ROW_QUIPS = Numbered("CUTSCENE_SHIPMENT_001_FINISHROW_ZUDUVEV_", ending: "");

    /// <summary>When the stall is first opened; it depends on what the player has seen of him.</summary>
    public static string? Greeting(ShipmentEventModel shipment) => (shipment.EventVariation, shipment) switch
    {
        (Variation.CROP_ONLY, { WasEventSeenBefore: false }) => "CUTSCENE_SHIPMENT_CROPONLY_001_INTRO_ZUDUVEV_01_FIRSTTIME",
        (Variation.CROP_ONLY, { WasVariationSeenBefore: false }) => "CUTSCENE_SHIPMENT_CROPONLY_FIRST_001_INTRO_ZUDUVEV_01_RETURN",
        (Variation.CROP_ONLY, _) => FAIR_GREETINGS.RandomItem(),
        (Variation.NONE, { WasEventSeenBefore: false }) => "CUTSCENE_SHIPMENT_NOVAR_001_INTRO_ZUDUVEV_01_FIRSTTIME",
        (Variation.NONE, { WasVariationSeenBefore: false }) => "CUTSCENE_SHIPMENT_NOVAR_FIRST_001_INTRO_ZUDUVEV_01_RETURN",
        (Variation.NONE, _) => "CUTSCENE_SHIPMENT_NOVAR_RETURN_001_INTRO_ZUDUVEV_01_RETURN",
        (Variation.CROP_CRAFT or Variation.CRAFT_ONLY, _) => null,
    };

    public static string RowFinished() => ROW_QUIPS.RandomItem()!;

    /// <summary>
    /// Goes by HasDeliveries, not by the variation as Greeting does.
    /// </summary>
    public static string InitialRowsFinished(ShipmentEventModel shipment) =>
        shipment.HasDeliveries ? "CUTSCENE_SHIPMENT_CROPONLY_001_FINISH_ZUDUVEV_01" : "CUTSCENE_SHIPMENT_001_FINISH_ZUDUVEV_01";

    /// <summary>
    /// Gives six keys, numbered 01 to 06 with two digits; the localisation table needs all six, as
    /// any may be drawn.
    /// </summary>
    private static string[] Numbered(string beginning, string ending) =>
        [.. Enumerable.Range(1, 6).Select(n => $"{beginning}{n:00}{ending}")];
}
