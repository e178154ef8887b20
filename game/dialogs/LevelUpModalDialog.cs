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
    private const float STAR_SIZE = 480;

    [Inject] private readonly ItemInformationLarge.Factory _largeItemInformationFactory = null!;
    [Inject] private readonly AnalyticsManager _analyticsManager = null!;

    private Label _levelText = null!;
    private ModalDialogViewButton _button = null!;
    private SceneObject _celebration = null!;
    private SceneObject _rays = null!;
    private SceneObject _star = null!;
    private Image _starImage = null!;
    private Label _starLevelText = null!;
    private Label _titleText = null!;

    public GridLayout Rewards { get; private set; } = null!;

    /// <summary>The rays bring the dark with them.</summary>
    protected override float Dimness => 0;

    protected override float Overhang => 250;

    public override void BuildDialog(ModalDialog modalDialog)
    {
        var dialog = (LevelUpModalDialog)modalDialog;
        SetUpIntro(dialog.TitleKey);
        HidePanel();
        _levelText.Text = dialog.TitleKey;
        CloseWith(_button, dialog.Buttons[0].LabelKey);
        Rewards.ArrangeFor(dialog.ItemData.Count);
        foreach (var item in dialog.ItemData)
            _largeItemInformationFactory.Create(item, Rewards.CellSize.X, 0, 0, false, true);
        AudioController.FireAndForget("event:/Stings/Level_Up");
        PlayIntroAnimationSequenceAsync().Forget();
    }

    protected override void BuildBackdrop(SceneObject backdrop)
    {
        _celebration = Celebration.Build(backdrop).Object;
        _celebration.Active = false;
        _rays = backdrop.AddPanel("Rays", Layout.Centre(2600, 2600));
        _rays.AddImage("Glow", "glow", Layout.Fill()).Color = Color.Hex("#E07A2A");
        for (var angle = 0; angle < 360; angle += 30)
            _rays.AddImage("Beam", "sunbeam", Layout.At(0.5f, 0.5f, 358, 1300).About(0.5f, 0) with { Position = Vector2.Zero }).Transform.LocalRotation = angle;
        _star = backdrop.AddPanel("Star", Layout.Centre(STAR_SIZE, STAR_SIZE));
        _starImage = _star.AddImage("Image", "icon-level-star", Layout.Fill());
        _starImage.KeepsShape = true;
        _starLevelText = _star.AddLabel("Level", "", TextStyle.Display.Rimmed(Palette.CORAL.Rim) with { Size = 150 }, Layout.Fill(0, 40, 0, 20));
        _titleText = backdrop.AddText("Title", "LEVEL_UP_TITLE", TextStyle.Display, Layout.Centre(1200, 160).Moved(0, 330)).Label!;
    }

    protected override void BuildPanel(Image panel)
    {
        var star = panel.AddImage("Star", "icon-level-star", Layout.Top(230, 230).About(0.5f, 0.5f).Moved(0, 250).Loose());
        _levelText = star.AddLabel("Level", "", TextStyle.Banner.Rimmed(Palette.CORAL.Rim), Layout.Fill(0, 18, 0, 10));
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

    private void SetUpIntro(string level)
    {
        var place = (UiRect)_star.Transform;
        place.Position = place.Position with { Y = -(Object.Runtime.Screen.Size.Y + (0.5f * ParentCanvas.Scale * place.Height)) };
        (_starLevelText.Text, _starLevelText.Alpha) = (level, 0);
        _starLevelText.Transform.LocalScale = Vector3.Zero;
        _titleText.Transform.LocalScale = Vector3.Zero;
        _rays.Transform.LocalScale = new(0, 1, 1);
    }

    private async Task PlayIntroAnimationSequenceAsync()
    {
        await Seconds(0.6);
        _rays.TurnBy(360, 40, Ease.Linear).RepeatForever();
        await Await(Tweens.Sequence(this)
            .Append(_rays.ScaleXTo(1, 0.6, Ease.OutBack))
            .Insert(0.3, InputBlocker.DOFade(0.5f, 0.25f)));
        await Await(_star.MoveLocalYTo(0, 0.6, Ease.InOutBack));
        await Await(_titleText.ScaleTo(1, 0.6, Ease.OutBack));
        await Seconds(0.25);
        await Await(Tweens.Sequence(this).Append(_starLevelText.FadeTo(1, 0.5)).Join(_starLevelText.ScaleTo(1, 0.5, Ease.OutBack)));
        await Seconds(0.75);
        AnimateIntroOut();
        await Seconds(0.25);
        _celebration.Active = true;
        AnimateIn();
        await Seconds(0.25);
        _analyticsManager.LogEvent("LevelUpDialogShown");
    }

    private void AnimateIntroOut() => Tweens.Sequence(this)
        .Append(_rays.ScaleXTo(0, 0.6, Ease.InBack))
        .Join(_starImage.FadeTo(0, 0.5))
        .Join(_starLevelText.FadeTo(0, 0.5))
        .Join(_titleText.FadeTo(0, 0.5))
        .OnCompleted(() => _rays.Active = _star.Active = _titleText.Object.Active = false);
}

public sealed class LevelUpModalDialogSceneController : ModalDialogSceneController
{
    public override string SceneAssetID => "LevelUpModalDialog";
}

[Scene("LevelUpModalDialog")]
public sealed class LevelUpModalDialogScene() : DialogScene<LevelUpModalDialogView>(1180)
{
    public override void Bind(Bindings bindings) =>
        bindings.Factory<ItemInformationLarge.Factory>().From(View.Rewards.Object, ItemInformationLarge.Build);
}
