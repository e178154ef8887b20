using Amberlea.Levels;
using Amberlea.Tutorials;
using Quillon.Keystrand.Localisation;

namespace Amberlea.HUD;

/// <summary>Tells for two seconds what a power item does, after a short press on its slot. Beginners get the arrow instead.</summary>
public sealed class PowerItemTipPanel : Component
{
    private const int LEVEL_TO_ENABLE_TIP_PANEL = 6;
    private const float TAP_WINDOW = 0.7f;

    private static readonly Dictionary<ID, string> ITEM_USE_KEY_LOOKUP = new()
    {
        [PowerItemsHUDSceneAssistant.WATER_ITEM_ID] = "WATERING_CAN_USETIP",
        [PowerItemsHUDSceneAssistant.PICKAXE_ITEM_ID] = "PICKAXE_USETIP",
        [PowerItemsHUDSceneAssistant.SHEARS_ITEM_ID] = "SHEARS_USETIP",
        [PowerItemsHUDSceneAssistant.AXE_ITEM_ID] = "AXE_USETIP",
        [PowerItemsHUDSceneAssistant.HURRY_EXPEDITIONS_ITEM_ID] = "HURRY_EXPEDITION_USETIP",
        [PowerItemsHUDSceneAssistant.HURRY_PLANTS_ITEM_ID] = "HURRY_PLANTS_USETIP",
        [PowerItemsHUDSceneAssistant.FAST_NECTAR_ITEM_ID] = "SPEEDY_NECTAR_USETIP",
    };

    [Inject] private readonly DataStore _dataStore = null!;
    [Inject] private readonly MilestoneManager _milestones = null!;
    [Inject] private readonly TutorialManager _tutorials = null!;

    private Group _group = null!;
    private AddressableImage _itemImage = null!;
    private LocalisedText _itemNameText = null!;
    private LocalisedText _itemUseText = null!;
    private Image _guidanceArrow = null!;

    /// <summary>Runs while a press may still count as a tap, while a tip shows, and while it fades out.</summary>
    private Tween? _tipTween;

    private bool IsBusy => _tipTween is { IsOver: false };

    public static PowerItemTipPanel Build(SceneObject parent, Image guidanceArrow)
    {
        var card = parent.AddImage("Tip", "ui-card-light", Layout.Bottom(780, 126).Moved(0, 154));
        var tip = card.Object.Add<PowerItemTipPanel>();
        tip._guidanceArrow = guidanceArrow;
        tip._group = card.Object.Add(new Group { Alpha = 0, TakesTaps = false });
        tip._itemImage = card.AddAddressableImage("Icon", Layout.Left(100, 100).Moved(18, 0));
        tip._itemNameText = card.AddText("Name", "", TextStyle.Subheading.At(0, 0.5f).OneLine(), Layout.Fill(132, 18, 20, 64));
        tip._itemUseText = card.AddText("Use", "", TextStyle.Note.At(0, 0.5f).Fitted().Balanced(), Layout.Fill(132, 58, 20, 18));
        card.Object.Active = false;
        return tip;
    }

    public void HandlePowerItemSelected()
    {
        if (IsBusy)
            AnimateOut();
        else
            Play(Tweens.Sequence(this).Interval(TAP_WINDOW));
    }

    /// <param name="overrideArrowState">The tip may show although the guidance arrow does.</param>
    public void HandlePowerItemUnselected(ID itemID, bool overrideArrowState)
    {
        if (!IsBusy || _milestones.PlayerLevel < LEVEL_TO_ENABLE_TIP_PANEL || _tutorials.IsMainTutorialActive)
            return;

        if (_guidanceArrow.Enabled && !overrideArrowState)
            return;

        Object.Active = true;
        _itemNameText.SetKeyAndUpdate(_dataStore.Get<ItemData>().Get(itemID).Name);
        _itemUseText.SetKeyAndUpdate(ITEM_USE_KEY_LOOKUP[itemID]);
        _itemImage.LoadSpriteAsyncVoid(itemID);
        Play(Tweens.Sequence(this).Append(_group.FadeTo(1, 0.4, Ease.OutCubic)).Interval(1.3).Append(_group.FadeTo(0, 0.3, Ease.InCubic)));
    }

    public void AnimateOut()
    {
        if (IsBusy)
            Play(_group.FadeTo(0, 0.25, Ease.InQuad));
    }

    private void Play(Tween tween)
    {
        _tipTween?.Kill();
        _tipTween = tween.OnCompleted(() => Object.Active = false);
    }
}
