/*
 * Fills a ribbon, a subclass's picture and a body text from the dialog's keys, then waits for one
 * tap to close. BuildPanel creates the texts and the tap area, so it has to run before BuildDialog
 * and the animation use them.
 */
using Quillon.Keystrand.Localisation;
using Quillon.Keystrand.Managers.Analytics;

namespace Amberlea.Events;

/// <summary>Explains an event with a picture and a few words. A tap anywhere closes it.</summary>
public abstract class HowToDialogView : MellixModalDialogView
{
    [Inject] private readonly AnalyticsManager _analytics = null!;
    private LocalisedText _title = null!;
    private LocalisedText _body = null!;
    private Button _tapArea = null!;

    public override void BuildDialog(ModalDialog modalDialog)
    {
        _title.SetKeyAndUpdate(modalDialog.TitleKey);
        _body.SetKeyAndUpdate(modalDialog.BodyKey);
        AnimateIn();
    }

    /// <summary>Adds what stands between the ribbon and the words.</summary>
    protected abstract void BuildPicture(Image panel);

    protected sealed override void BuildPanel(Image panel)
    {
        _title = panel.AddRibbon();
        BuildPicture(panel);
        _body = panel.AddBody();
        panel.AddText("Hint", "TAP_TO_CONTINUE", TextStyle.Caption, Layout.Centre(600, 30));
        // Hangs on the parent canvas and not on the panel, so that a tap beside the panel counts
        // too.
        _tapArea = ParentCanvas.AddImage("Tap area", Layout.Fill(), Color.Clear).Object.Add<Button>();
    }

    protected override void OnStart() => AudioController.FireAndForget("event:/SFX/BasicUI/Menu_Open_Generic");

    protected override async Task AnimateInAsync()
    {
        await base.AnimateInAsync();
        // Listening starts after the base animation, so an early tap doesn't close the dialog. It
        // isn't awaited, or the animation's task would last until the tap.
        WaitForButtonAsync(_tapArea, ModalDialogResultType.ACCEPTED).Forget();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        _analytics.LogEvent("MoreInfoDialogClosed");
        AudioController.FireAndForget("event:/SFX/BasicUI/Menu_Close_Generic");
    }
}
