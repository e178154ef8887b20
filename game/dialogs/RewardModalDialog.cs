/*
 * Fills a pop-up with a title, a text, one button and a cell or card for each item the player
 * gets. RewardModalDialog carries the content; the view's BuildPanel makes the widgets and
 * BuildDialog fills them, so BuildPanel has to run first. AddReward passes no parent and drops
 * what the factories return, since the scene's Bind ties the factory of small cells to the shelf's
 * object. Showing and destroying the view log one analytics event each.
 */
using Quillon.Keystrand.Localisation;
using Quillon.Keystrand.Managers.Analytics;

namespace Amberlea.Dialogs;

/// <summary>Shows what the player has just been given.</summary>
/// <param name="TitleContainerColor">Colours the ribbon.</param>
/// <param name="ShowFullPlant">Large cards show flowers as they grow in the garden.</param>
/// <param name="UseUndiscoveredSprite">Large cards don't give away plants that the player hasn't met.</param>
public sealed record RewardModalDialog(
    string TitleKey,
    string BodyKey,
    IReadOnlyList<ButtonInfo> Buttons,
    ModalDialogSceneController SceneController,
    ReadOnlyItemCollection ItemData,
    Color? TitleTextColor = null,
    Color? TitleContainerColor = null,
    ModalDialogResult? Callback = null,
    string? ImagePath = null,
    string? BodyImagePath = null,
    string? TargetID = null,
    bool HideAmountIfOnlyOne = false,
    bool ShowFullPlant = false,
    bool UseUndiscoveredSprite = true,
    int Priority = ModalDialogController.ModalDialogPriority.Default)
    : ModalDialog(TitleKey, BodyKey, Buttons, SceneController, Callback, ImagePath, BodyImagePath, TargetID, Priority);

/// <summary>Lays rewards out on a shelf, as small cells or as large cards, whichever its scene can make.</summary>
public sealed class RewardModalDialogView : MellixModalDialogView
{
    [Inject] private readonly AnalyticsManager _analyticsManager = null!;
    /// <summary>
    /// Either factory may be absent, but not both if there are items: AddReward takes the large one
    /// when it is set and otherwise uses this one without a null check.
    /// </summary>
    [Inject] private readonly ItemInformationReward.Factory? _itemInformationRewardFactory = null;
    [Inject] private readonly ItemInformationLarge.Factory? _itemInformationLargeFactory = null;

    private LocalisedText _titleText = null!;
    private LocalisedText _bodyText = null!;
    private ModalDialogViewButton _button = null!;

    /// <summary>
    /// Public for the scene, whose Bind reads it as soon as it is called, so BuildPanel has to have
    /// run by then.
    /// </summary>
    public GridLayout Rewards { get; private set; } = null!;

    public override void BuildDialog(ModalDialog modalDialog)
    {
        var dialog = (RewardModalDialog)modalDialog;
        AudioController.FireAndForget("event:/SFX/Other/Reward_Modal_Dialog");
        _titleText.SetKeyAndUpdate(dialog.TitleKey);
        _titleText.Paint(dialog.TitleTextColor, dialog.TitleContainerColor);
        _bodyText.SetKeyAndUpdate(dialog.BodyKey);
        // Takes the label of the first button and ignores any others; an empty list throws here.
        CloseWith(_button, dialog.Buttons[0].LabelKey);

        Rewards.ArrangeFor(dialog.ItemData.Count);
        foreach (var item in dialog.ItemData)
            AddReward(dialog, item);
        _analyticsManager.LogEvent("RewardDialogShown");
        AnimateIn();
    }

    protected override void BuildBackdrop(SceneObject backdrop) => Celebration.Build(backdrop);

    protected override void BuildPanel(Image panel)
    {
        _titleText = panel.AddRibbon();
        _bodyText = panel.AddBody();
        Rewards = panel.AddShelf(ItemInformationBase.SLOT_SIZE, 4);
        _button = ModalDialogViewButton.BuildPrimary(panel.AddButtonRow());
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        _analyticsManager.LogEvent("RewardDialogClosed");
    }

    private void AddReward(RewardModalDialog dialog, ItemAmount item)
    {
        // The choice rests on the injected factory, not on the dialog, so some options count for
        // one kind only: ShowFullPlant and UseUndiscoveredSprite for large cards,
        // HideAmountIfOnlyOne for small cells.
        if (_itemInformationLargeFactory is { } cards)
            cards.Create(item, Rewards.CellSize.X, 0, 0, dialog.ShowFullPlant, dialog.UseUndiscoveredSprite);
        else if (dialog.HideAmountIfOnlyOne)
            _itemInformationRewardFactory!.CreateWithOptionalAmountDisplay(item);
        else
            _itemInformationRewardFactory!.Create(item);
    }
}

public sealed class RewardModalDialogSceneController() : ModalDialogSceneController("RewardModalDialog");

[Scene("RewardModalDialog")]
public sealed class RewardModalDialogScene() : DialogScene<RewardModalDialogView>(930)
{
    public override void Bind(Bindings bindings) =>
        bindings.Factory<ItemInformationReward.Factory>().From(View.Rewards.Object, ItemInformationReward.Build);
}
