/*
 * Fills the panel's heading from one expedition. Setup writes the name, colours the medallion,
 * adds either stars for a site or the campaign's line for a story, and then picks the icon. Build
 * leaves these extras inactive and Setup only switches them on, so a component is meant for a
 * single expedition. The campaign comes from the story's ID by way of ExpeditionManager and the
 * data store; the icon may fall back on the expedition's first reward.
 */
using Quillon.Keystrand.Localisation;

namespace Amberlea.Expeditions;

/// <summary>An expedition's icon and name; for a site also its stars, for a story its episode and what waits at its end.</summary>
public sealed class TitleComponent : Component
{
    private const float ICON = 124;
    private const float SIDE = 290;

    [Inject] private readonly ExpeditionManager _expeditionManager = null!;
    [Inject] private readonly ExpeditionColours _expeditionColours = null!;
    [Inject] private readonly DataStore _dataStore = null!;
    [Inject] private readonly SpriteAddressProvider _spriteAddressProvider = null!;
    [Inject] private readonly ILocalisationProvider _texts = null!;

    private Image _iconBackground = null!;
    private AddressableImage _icon = null!;
    private LocalisedText _titleText = null!;
    private LocalisedText _subText = null!;
    private SceneObject _campaignReward = null!;
    private AddressableImage _campaignRewardImage = null!;
    private SceneObject _starsHolder = null!;
    private Image[] _stars = [];

    public static TitleComponent Build(IPlaced parent, Layout layout)
    {
        var title = parent.AddPanel("Heading", layout).Add<TitleComponent>();
        title._iconBackground = title.AddImage("Kind", "expedition-medallion", Layout.Left(ICON, ICON));
        title._icon = title._iconBackground.AddAddressableImage("Icon", Layout.Centre(88, 88).Moved(0, 2));

        var texts = title.AddPanel("Texts", Layout.Fill(ICON + 20, 0, SIDE, 0));
        texts.Add(new LineLayout { IsColumn = true, Stretches = true, Align = new(0, 0.5f) });
        title._titleText = texts.AddText("Name", "", TextStyle.Name.At(0, 0.5f).OneLine(), Layout.Centre(0, 58));
        title._subText = texts.AddText("Episode", "", TextStyle.Detail.In(Palette.INK_SOFT).At(0, 0.5f).OneLine(), Layout.Centre(0, 38));

        var prize = title._campaignReward = title.AddPanel("FinalReward", Layout.Right(SIDE, ICON));
        prize.AddText("Caption", "EXPEDITION_FINAL_REWARD", TextStyle.Caption.At(1, 0.5f).OneLine(), Layout.Fill(0, 0, 116, 0));
        prize.AddImage("Glow", "glow", Layout.Right(150, 150).Moved(20, 0)).TakesTaps = false;
        title._campaignRewardImage = prize.AddAddressableImage("Icon", Layout.Right(96, 96).Moved(-7, 0));

        // In the order in which they are won.
        var stars = title._starsHolder = title.AddPanel("Stars", Layout.Right(250, ICON));
        title._stars =
        [
            stars.AddImage("Centre", "ui-star-empty", Layout.Centre(100, 100).Moved(0, 8)),
            stars.AddImage("Left", "ui-star-empty", Layout.Centre(80, 80).Moved(-86, -8)),
            stars.AddImage("Right", "ui-star-empty", Layout.Centre(80, 80).Moved(86, -8)),
        ];
        title._subText.Object.Active = prize.Active = stars.Active = false;
        return title;
    }

    public void Setup(Expedition expedition)
    {
        _titleText.SetTextExplicit(_texts.GetString(expedition.Name));
        _iconBackground.Color = _expeditionColours.GetBackground(expedition.ExpeditionType);
        // The class decides for sites, the type for stories; other expeditions get neither extra.
        if (expedition is ExpeditionSite site)
            ShowStars(site.CurrentLevel);
        else if (expedition.ExpeditionType == ExpeditionType.STORY)
            ShowCampaign(expedition.ExpeditionID);
        ShowIcon(expedition);
    }

    private void ShowStars(int level)
    {
        _starsHolder.Active = true;
        // At level 2 the centre and left stars are filled. Take copes with 0, which fills none,
        // and with a level above 3, which fills all three.
        foreach (var star in _stars.Take(level))
            star.Picture = Object.Runtime.Pictures.Find("ui-star");
    }

    private void ShowCampaign(ID storyID)
    {
        var campaign = _dataStore.Get<CampaignData>().Get(_expeditionManager.GetCampaignID(storyID));
        _subText.Object.Active = true;
        // IndexOf counts from 0, so the third of five stories is found at 2 and shown as 3 of 5.
        // An ID missing from the list would give -1 and show 0.
        _subText.SetKeyAndUpdate(
            "EXPEDITION_EPISODE", campaign.ExpeditionList.ToList().IndexOf(storyID) + 1, campaign.ExpeditionList.Count);
        // Without a picture the caption for the final reward stays hidden too.
        if (campaign.CampaignFinalReward is not { Length: > 0 } picture)
            return;

        _campaignReward.Active = true;
        _campaignRewardImage.LoadSpriteAsyncVoid(picture);
    }

    private void ShowIcon(Expedition expedition)
    {
        // Bonus rewards go before the plain ones, so the first bonus item is chosen where there is
        // one. With no rewards at all this is null.
        var firstReward = (expedition.BonusRewardItems ?? new([])).Concat(expedition.RewardItems)
            .Select(item => item.ItemID).FirstOrDefault();
        // Stories and discoveries have a fixed key to end on, but a site without LocationIcon uses
        // the first reward's bare ID, and a generated expedition its sprite address. Both can come
        // out null, which is passed on to ShowOrHide.
        var key = expedition.ExpeditionType switch
        {
            ExpeditionType.STORY or ExpeditionType.Unknown => expedition.LocationIcon ?? "ExpeditionIconStory",
            ExpeditionType.DISCOVERY => "DiscoveryExpeditionPanelIcon",
            ExpeditionType.SITE => _dataStore.Get<SiteExpeditionData>().Get(expedition.ExpeditionID).LocationIcon ?? firstReward?.Value,
            ExpeditionType.GENERATED => firstReward is null
                ? null : _spriteAddressProvider.GetItemAddress(firstReward, useDiscoveredState: true),
        };
        _icon.ShowOrHide(key);
    }
}
