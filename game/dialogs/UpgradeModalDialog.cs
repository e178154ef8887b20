/*
 * Tells the player of an upgrade with a layered picture, texts, a button and a shelf of rewards
 * that may be left out. BuildPanel makes the widgets and has to run before BuildDialog, which
 * fills them from the UpgradeModalDialog and leaves the rewards to ShowRewards. The scene's Bind
 * ties the reward factory to the shelf's object, so ShowRewards creates cells without naming a
 * parent. One analytics event is logged when the dialog is shown and one when the view is
 * destroyed.
 */
using Quillon.Keystrand.Localisation;
using Quillon.Keystrand.Managers.Analytics;

namespace Amberlea.Dialogs;

/// <summary>Something that the player owns got better.</summary>
/// <param name="ItemData">Rewards that come with it.</param>
/// <param name="ItemDataKey">What stands over the rewards, if not the usual words.</param>
/// <param name="ImagePath">The picture in the middle.</param>
/// <param name="BodyImagePath">The glow behind it.</param>
/// <param name="PlusImagePath">A badge on the picture.</param>
/// <param name="DecorImagePath">Stands on both sides of it.</param>
public sealed record UpgradeModalDialog(
    string TitleKey,
    string BodyKey,
    IReadOnlyList<ButtonInfo> Buttons,
    ModalDialogSceneController SceneController,
    ReadOnlyItemCollection? ItemData = null,
    string? ItemDataKey = null,
    ModalDialogResult? Callback = null,
    string? ImagePath = null,
    string? BodyImagePath = null,
    string? PlusImagePath = null,
    string? DecorImagePath = null,
    string? TargetID = null,
    int Priority = ModalDialogController.ModalDialogPriority.Default)
    : ModalDialog(TitleKey, BodyKey, Buttons, SceneController, Callback, ImagePath, BodyImagePath, TargetID, Priority);

/// <summary>Shows an upgrade, with the rewards that come with it.</summary>
public sealed class UpgradeModalDialogView : MellixModalDialogView
{
    [Inject] private readonly ItemInformationReward.Factory _itemInformationRewardFactory = null!;
    [Inject] private readonly AnalyticsManager _analyticsManager = null!;

    private LocalisedText _titleText = null!;
    private LocalisedText _descriptionText = null!;
    private AddressableImage _leftDecorImage = null!;
    private AddressableImage _rightDecorImage = null!;
    private AddressableImage _glowImage = null!;
    private AddressableImage _itemImage = null!;
    private AddressableImage _plusImage = null!;
    private LocalisedText _rewardText = null!;
    private ModalDialogViewButton _continueButton = null!;

    public GridLayout Rewards { get; private set; } = null!;

    public override void BuildDialog(ModalDialog modalDialog)
    {
        var dialog = (UpgradeModalDialog)modalDialog;
        _titleText.SetKeyAndUpdate(dialog.TitleKey);
        _descriptionText.SetKeyAndUpdate(dialog.BodyKey);
        _itemImage.ShowOrHide(dialog.ImagePath);
        _glowImage.ShowOrHide(dialog.BodyImagePath);
        _plusImage.ShowOrHide(dialog.PlusImagePath);
        // Both sides take the same path, so a dialog can't give them different pictures.
        _leftDecorImage.ShowOrHide(dialog.DecorImagePath);
        _rightDecorImage.ShowOrHide(dialog.DecorImagePath);
        ShowRewards(dialog);
        // Only the first button counts, and an empty list throws here.
        CloseWith(_continueButton, dialog.Buttons[0].LabelKey);
        _analyticsManager.LogEvent("UpgradeDialogShown");
        AnimateIn();
    }

    protected override void BuildBackdrop(SceneObject backdrop) => Celebration.Build(backdrop);

    protected override void BuildPanel(Image panel)
    {
        _titleText = panel.AddRibbon();
        var picture = panel.AddPanel("Picture", Layout.Centre(720, 240));
        // Offsets count from the middle of the picture. The glow, 440 wide, reaches 100 past each
        // side of the 240 wide item, and the decor, 150 wide and 250 off the middle, covers 175 to
        // 325, inside the picture's half width of 360.
        _glowImage = Add("Glow", 440, 0, 0);
        _leftDecorImage = Add("Left", 150, -250, -20);
        _rightDecorImage = Add("Right", 150, 250, -20);
        // A negative X scale mirrors the image, so one drawing serves both sides.
        _rightDecorImage.Transform.LocalScale = new(-1, 1, 1);
        _itemImage = Add("Item", 240, 0, 0);
        _plusImage = Add("Plus", 100, 110, -90);
        _descriptionText = panel.AddBody();
        _rewardText = panel.AddText("Rewards", "REWARDS_COLON", TextStyle.Caption, Layout.Centre(600, 30));
        Rewards = panel.AddShelf(ItemInformationBase.SLOT_SIZE, 4);
        _continueButton = ModalDialogViewButton.BuildPrimary(panel.AddButtonRow());

        AddressableImage Add(string name, float size, float x, float y) =>
            picture.AddAddressableImage(name, Layout.Centre(size, size).Moved(x, y));
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        _analyticsManager.LogEvent("UpgradeDialogClosed");
    }

    private void ShowRewards(UpgradeModalDialog dialog)
    {
        // Null and empty differ: null hides the caption and the shelf, while an empty collection
        // leaves both switched on with no cells.
        var hasRewards = dialog.ItemData is not null;
        _rewardText.Object.Active = hasRewards;
        // Switches the grid's parent, so whatever else it holds goes along with the grid. There
        // must be a parent, or this throws.
        Rewards.Object.Parent!.Active = hasRewards;
        // Without a key the caption keeps the REWARDS_COLON that BuildPanel gave it.
        if (dialog.ItemDataKey is { } key)
            _rewardText.SetKeyAndUpdate(key);

        // Null counts as 0 here and as an empty collection in the loop, so no cell is created for
        // it.
        Rewards.ArrangeFor(dialog.ItemData?.Count ?? 0);
        foreach (var item in dialog.ItemData ?? new([]))
            _itemInformationRewardFactory.Create(item);
    }
}

public sealed class UpgradeModalDialogSceneController() : ModalDialogSceneController("UpgradeModalDialog");

[Scene("UpgradeModalDialog")]
public sealed class UpgradeModalDialogScene() : DialogScene<UpgradeModalDialogView>(930)
{
    public override void Bind(Bindings bindings) =>
        bindings.Factory<ItemInformationReward.Factory>().From(View.Rewards.Object, ItemInformationReward.Build);
}
