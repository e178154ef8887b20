namespace Amberlea.Collection;

/// <summary>The three who come and go, and have a page in the book all the same.</summary>
public static class GuestCollectionData
{
    public static readonly ID GUEST_SHIPMENT_EVENT_CHARACTER = new("EventCharacter1");
    public static readonly ID GUEST_HC_CHARACTER = new("HCCharacter");
    public static readonly ID GUEST_ITEMSNAIL_CHARACTER = new("ItemSnailCharacter");

    private static readonly OrderedDictionary<ID, GuestCollectionDisplayData> GUESTS = new()
    {
        [GUEST_SHIPMENT_EVENT_CHARACTER] =
            new("ZUDUVEV", "ZUDUVEV_INFO_SUBTITLE", "ZUDUVEV_INFO_DESCRIPTION", "Zuduvev-Portrait-menus", "LB_PoseNeutral"),
        [GUEST_HC_CHARACTER] = new("HC_CHARACTER_NAME", "HC_CHAR_SUBTITLE", "HC_CHARACTER_BIO", "Portrait_HCChar", "HC_Character"),
        [GUEST_ITEMSNAIL_CHARACTER] = new("ITEMSNAIL_NAME", "ITEMSNAIL_SUBTITLE", "ITEMSNAIL_BIO", "Portrait_ItemSnail", "ItemSnail"),
    };

    public static IReadOnlyDictionary<ID, GuestCollectionDisplayData> GuestLookup => GUESTS;
}

/// <summary>The keys of a guest's texts and pictures.</summary>
public readonly record struct GuestCollectionDisplayData(
    string Name,
    string Subtitle,
    string Description,
    string IconAddress,
    string FullImageAddress);
