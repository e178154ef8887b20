using Hubline;

namespace Amberlea.Services;

/// <summary>Whether somebody keeps a support desk.</summary>
/// <param name="SupportDeskURL">The platform server's address; empty with the game's own server, where nobody would read a ticket.</param>
public sealed record SupportDeskConfigSettings(string SupportDeskURL)
{
    public bool HasDesk => SupportDeskURL.Length > 0;
}

/// <summary>Asks once at each start how many replies wait on the player's tickets.</summary>
public sealed class SupportDeskCoreController(
    SupportDeskConfigSettings settings,
    IPlatformServer platformServer,
    ModalDialogController dialogs,
    GenericModalDialogSceneController genericDialog,
    SettingsPanelSceneController settingsPanel) : IInitialisable
{
    public event Action? OnCommentCountChanged;

    public int NewCommentCount { get; private set; }

    public void Initialize()
    {
        if (settings.HasDesk)
            platformServer.GetSupportTickets(reply => SetCount(reply.HasErrors() ? 0 : reply.tickets.Sum(ticket => ticket.new_comments)));
    }

    public void ResetCommentCount() => SetCount(0);

    /// <summary>Tells of a reply and leads to the settings. The badges say enough, so no reply brings it up by itself.</summary>
    public void SpawnNewCommentDialog() => dialogs.Enqueue(new(
        "NEW_COMMENT_TITLE",
        "NEW_COMMENT_DESC",
        [new("VIEW_TICKETS"), new("CLOSE")],
        genericDialog,
        answer =>
        {
            if (answer == ModalDialogResultType.ACCEPTED)
                settingsPanel.OpenMenuAsync().Forget();
        },
        ImagePath: "AttentionBadge",
        Priority: 1));

    private void SetCount(int count)
    {
        NewCommentCount = count;
        OnCommentCountChanged?.Invoke();
    }
}
