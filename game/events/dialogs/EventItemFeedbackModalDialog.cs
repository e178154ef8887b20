/*
 * Reveals up to three reward cards in turn and gives the player the button after the last one's
 * turn. BuildPanel has to run first, as BuildDialog fills the ribbon, button and shelf it made.
 * BuildDialog also sets _shownCount before it starts the animation, because AnimateInAsync works
 * out its wait from that count.
 */
using Quillon.Keystrand.Localisation;

namespace Amberlea.Events;

/// <summary>
/// Shows up to three items of a <see cref="RewardModalDialog"/> one after the other, and only then lets the player go on.
/// </summary>
public sealed class EventItemFeedbackModalDialogView : MellixModalDialogView
{
    private const int MAX_REWARDS_DISPLAYED = 3;
    private const float CARD_SIZE = 280;
    private const float FIRST_DELAY = 0.8f;
    private const float SECONDS_PER_ITEM = 0.45f;
    private const float FADE = 0.4f;

    [Inject] private readonly ItemInformationLarge.Factory _cards = null!;
    private LocalisedText _title = null!;
    private ModalDialogViewButton _button = null!;
    private Group _buttonRow = null!;
    private int _shownCount;

    public GridLayout Rewards { get; private set; } = null!;

    public override void BuildDialog(ModalDialog modalDialog)
    {
        var dialog = (RewardModalDialog)modalDialog;
        AudioController.FireAndForget("event:/SFX/Other/Reward_Modal_Dialog");
        _title.SetKeyAndUpdate(dialog.TitleKey);
        // The dialog needs at least one button, as the first gives the label.
        CloseWith(_button, dialog.Buttons[0].LabelKey);
        (_button.Enabled, _buttonRow.Alpha) = (false, 0);
        _shownCount = Math.Min(dialog.ItemData.Count, MAX_REWARDS_DISPLAYED);
        for (var i = 0; i < _shownCount; i++)
        {
            // Three cards wait 0.8, 1.25 and 1.7 seconds.
            var delay = FIRST_DELAY + (i * SECONDS_PER_ITEM);
            _cards.Create(dialog.ItemData[i], CARD_SIZE, delay, FADE, dialog.ShowFullPlant, dialog.UseUndiscoveredSprite);
        }

        AnimateIn();
    }

    protected override void BuildBackdrop(SceneObject backdrop) => Celebration.Build(backdrop);

    protected override void BuildPanel(Image panel)
    {
        _title = panel.AddRibbon();
        Rewards = panel.AddShelf(CARD_SIZE, MAX_REWARDS_DISPLAYED);
        _buttonRow = panel.AddButtonRow().Add<Group>();
        _button = ModalDialogViewButton.BuildPrimary(_buttonRow);
    }

    protected override async Task AnimateInAsync()
    {
        await base.AnimateInAsync();
        // Three cards hold the button back for 1.35 seconds after the base animation, one card for
        // 0.45.
        await Seconds(_shownCount * SECONDS_PER_ITEM);
        _button.Enabled = true;
        await Await(_buttonRow.FadeTo(1, FADE).After(0.5));
    }
}

public sealed class EventItemFeedbackModalDialogSceneController() : ModalDialogSceneController("EventItemFeedbackModalDialog");

[Scene("EventItemFeedbackModalDialog")]
public sealed class EventItemFeedbackModalDialogScene() : DialogScene<EventItemFeedbackModalDialogView>(width: 1040)
{
    /// <summary>
    /// Reads View.Rewards at once, so the panel must be built before the bindings are made.
    /// </summary>
    public override void Bind(Bindings bindings) =>
        bindings.Factory<ItemInformationLarge.Factory>().From(View.Rewards.Object, ItemInformationLarge.Build);
}
