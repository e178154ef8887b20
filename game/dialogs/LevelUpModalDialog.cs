/*
 * Plays an intro in front of a hidden panel, and then brings the panel in. BuildBackdrop makes the
 * dawn, rays, star and title, and BuildPanel the lasting part with the rewards. BuildDialog needs
 * both: it puts the intro's pieces in their starting places, fills the panel and starts the
 * sequence without waiting for it. The sequence ends by fading the pieces out while the panel
 * arrives.
 */
using System.Numerics;
using Quillon.Keystrand.Localisation;
using Quillon.Keystrand.Managers.Analytics;

namespace Amberlea.Dialogs;

/// <summary>Celebrates a new level.</summary>
/// <param name="TitleKey">The level's number, as it's written on the star.</param>
public sealed record LevelUpModalDialog(
    string TitleKey,
    string BodyKey,
    IReadOnlyList<ButtonInfo> Buttons,
    ModalDialogSceneController SceneController,
    ReadOnlyItemCollection ItemData,
    ModalDialogResult? Callback = null,
    string? ImagePath = null,
    string? BodyImagePath = null,
    string? TargetID = null,
    int Priority = ModalDialogController.ModalDialogPriority.Default)
    : ModalDialog(TitleKey, BodyKey, Buttons, SceneController, Callback, ImagePath, BodyImagePath, TargetID, Priority);

/// <summary>Lets a star rise in front of the sun, and then shows what the new level brings.</summary>
public sealed class LevelUpModalDialogView : MellixModalDialogView
{
    private const float STAR_SIZE = 880;
    private const float RAYS_SIZE = 2100;

    /// <summary>The first of these who has joined the colony cheers with Pim.</summary>
    private static readonly string[] COMPANIONS = ["BEE_GARDENER_02", "BEE_CRAFTER_01"];

    [Inject] private readonly Inventory _inventory = null!;
    [Inject] private readonly ItemInformationLarge.Factory _largeItemInformationFactory = null!;
    [Inject] private readonly AnalyticsManager _analyticsManager = null!;

    private Label _levelText = null!;
    private ModalDialogViewButton _button = null!;
    private Group _dawn = null!;
    /// <summary>
    /// Only a holder: its width is animated, while the light inside it turns.
    /// </summary>
    private SceneObject _rays = null!;
    private SceneObject _star = null!;
    /// <summary>
    /// Holds the star's image and the bees, so one fade takes them all. The level number lies
    /// outside it, because it appears later by itself.
    /// </summary>
    private Group _starPicture = null!;
    private Label _starLevelText = null!;
    private Label _titleText = null!;

    /// <summary>
    /// Made by BuildPanel. The scene's Bind reads it, so the panel must be built before the
    /// bindings are.
    /// </summary>
    public GridLayout Rewards { get; private set; } = null!;

    /// <summary>The rays bring the dawn with them.</summary>
    protected override float Dimness => 0;

    protected override float Overhang => 320;

    public override void BuildDialog(ModalDialog modalDialog)
    {
        // A plain ModalDialog won't do: the cast throws, as the items exist only on this record.
        var dialog = (LevelUpModalDialog)modalDialog;
        SetUpIntro(dialog.TitleKey);
        // The panel stays out of sight until AnimateIn, about 4 seconds into the intro.
        HidePanel();
        _levelText.Text = dialog.TitleKey;
        CloseWith(_button, dialog.Buttons[0].LabelKey);
        // Four cells of 240 with gaps of 20 take 1020. For 3, 5 or 6 items it's three with gaps of
        // 25, or 770.
        Rewards.ArrangeFor(dialog.ItemData.Count);
        // No delay and no fade: the cards are made behind the hidden panel and come in with it.
        foreach (var item in dialog.ItemData)
            _largeItemInformationFactory.Create(
                item, Rewards.CellSize.X, fadeInDelay: 0, fadeInDuration: 0, showFullPlant: false, useUndiscoveredSprite: true);
        AudioController.FireAndForget("event:/Stings/Level_Up");
        PlayIntroAnimationSequenceAsync().Forget();
    }

    protected override void BuildBackdrop(SceneObject backdrop)
    {
        // Starts invisible. The petals and comb are its children, so they come up with the dawn's
        // fade.
        _dawn = backdrop.AddImage("Dawn", "level-dawn", Layout.Fill(-40)).Object.Add(new Group { Alpha = 0 });
        Celebration.Build(_dawn, hasGlow: false);

        // The rays turn inside their holder, which spreads from side to side whichever way they stand.
        _rays = backdrop.AddPanel("Rays", Layout.Centre(RAYS_SIZE, RAYS_SIZE));
        _rays.AddImage("Light", "level-rays", Layout.Fill());
        _star = backdrop.AddPanel("Star", Layout.Centre(STAR_SIZE, STAR_SIZE));
        _starPicture = _star.AddPanel("Picture", Layout.Fill()).Add<Group>();
        _starPicture.AddImage("Image", "level-star", Layout.Fill()).KeepsShape = true;
        _starLevelText = _star.AddLabel("Level", "", TextStyle.Giant.Rimmed(Palette.HONEY.Rim), Layout.Fill());
        var title = TextStyle.Display.Rimmed(Palette.ROSE.Rim);
        _titleText = backdrop.AddText("Title", "LEVEL_UP_TITLE", title, Layout.Centre(1200, 160).Moved(0, 420)).Label!;
    }

    protected override void BuildPanel(Image panel)
    {
        var star = panel.AddImage("Star", "level-star", Layout.Top(378, 360).About(0.5f, 0.5f).Moved(0, 346).Loose());
        _levelText = star.AddLabel("Level", "", TextStyle.Banner.Rimmed(Palette.HONEY.Rim), Layout.Fill());
        panel.AddRibbon("LEVEL_UP_TITLE");
        panel.AddBody("LEVEL_UP_DESC");
        Rewards = panel.AddShelf(240, 4);
        _button = ModalDialogViewButton.BuildPrimary(panel.AddButtonRow());
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        _analyticsManager.LogEvent("LevelUpDialogClosed");
    }

    /// <summary>Lets a bee cheer beside the star, facing it.</summary>
    private void AddBee(string skin, string animation, float x, float y)
    {
        const float SIZE = 1.35f;
        var bee = _starPicture.AddPanel("Bee", Layout.Centre(0, 0).Moved(x, y)).Add<SkeletonImage>();
        // The sign of x picks the side and the facing: the bee at -540 keeps its drawn direction,
        // and the one at 540 is mirrored.
        bee.Transform.LocalScale = new(x < 0 ? SIZE : -SIZE, SIZE, 1);
        bee.Show(Object.Runtime.Skeletons.Find("bee"), skin);
        bee.Skeleton!.Play(animation, loop: true);
    }

    /// <summary>
    /// Sets the state that the sequence starts from, so it must run before it: star below the
    /// screen, number and title at no size, rays at no width.
    /// </summary>
    private void SetUpIntro(string level)
    {
        AddBee("BEE_GARDENER_01", "Wave", x: -540, y: 50);
        // The list's order decides when both have joined. With neither, the first bee cheers
        // alone.
        if (COMPANIONS.FirstOrDefault(bee => _inventory.GetAmount(new ID(bee)) > 0) is { } companion)
            AddBee(companion, "Sing", x: 540, y: -40);
        var place = (UiRect)_star.Transform;
        // Far enough down for any screen height: at 1080 high, scale 1 and a star of 880, the
        // middle lies at -(1080 + 440) = -1520.
        place.Position = place.Position with { Y = -(Object.Runtime.Screen.Size.Y + (0.5f * ParentCanvas.Scale * place.Height)) };
        (_starLevelText.Text, _starLevelText.Alpha) = (level, 0);
        _starLevelText.Transform.LocalScale = Vector3.Zero;
        _titleText.Transform.LocalScale = Vector3.Zero;
        _rays.Transform.LocalScale = new(0, 1, 1);
    }

    private async Task PlayIntroAnimationSequenceAsync()
    {
        await Seconds(0.6);
        // Turns once in 40 seconds and is never awaited, as it has no end.
        _rays.At("Light")!.TurnBy(360, 40, Ease.Linear).RepeatForever();
        // All three run within the 0.6 seconds of the rays: the dawn from the start, and the
        // dimming from 0.3 to 0.55.
        await Await(Tweens.Sequence(this)
            .Append(_rays.ScaleXTo(1, 0.6, Ease.OutBack))
            .Insert(0.3, InputBlocker.DOFade(0.5f, 0.25f))
            .Insert(0, _dawn.FadeTo(1, 0.55)));
        await Await(_star.MoveLocalYTo(0, 0.6, Ease.InOutBack));
        await Await(_titleText.ScaleTo(1, 0.6, Ease.OutBack));
        await Seconds(0.25);
        await Await(Tweens.Sequence(this).Append(_starLevelText.FadeTo(1, 0.5)).Join(_starLevelText.ScaleTo(1, 0.5, Ease.OutBack)));
        await Seconds(0.75);
        // Not awaited: the panel starts to come in 0.25 seconds later, while the intro is still
        // fading.
        AnimateIntroOut();
        await Seconds(0.25);
        AnimateIn();
        await Seconds(0.25);
        // Logged only after the whole intro, when the panel has begun to show.
        _analyticsManager.LogEvent("LevelUpDialogShown");
    }

    /// <summary>
    /// The pieces are switched off once the longest tween, the rays' 0.6 seconds, is over. The dawn
    /// isn't among them and stays behind the panel.
    /// </summary>
    private void AnimateIntroOut() => Tweens.Sequence(this)
        .Append(_rays.ScaleXTo(0, 0.6, Ease.InBack))
        .Join(_starPicture.FadeTo(0, 0.5))
        .Join(_starLevelText.FadeTo(0, 0.5))
        .Join(_titleText.FadeTo(0, 0.5))
        .OnCompleted(() => _rays.Active = _star.Active = _titleText.Object.Active = false);
}

public sealed class LevelUpModalDialogSceneController() : ModalDialogSceneController("LevelUpModalDialog");

[Scene("LevelUpModalDialog")]
public sealed class LevelUpModalDialogScene() : DialogScene<LevelUpModalDialogView>(1180)
{
    public override void Bind(Bindings bindings) =>
        bindings.Factory<ItemInformationLarge.Factory>().From(View.Rewards.Object, ItemInformationLarge.Build);
}
