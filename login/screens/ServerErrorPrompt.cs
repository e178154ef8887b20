using System.Net;
using Engine;
using Hubline.ServerCommands;
using Quillon.Keystrand.Interfaces;

namespace Quillon.Gatewise.UI;

/// <summary>Picks the text that tells the player why a command failed.</summary>
public static class LocalisationHelper
{
    public static string GetLocalisedServerErrorKey(ServerCommand command) => command.Data switch
    {
        // Only the game's own server says so, whose disk is the player's.
        { StatusCode: HttpStatusCode.InsufficientStorage } => "ERROR_TEXT_DISK",
        null or { errors.Count: 0 } => "ERROR_TEXT_23",
        { errors: var codes } when codes.Exists(Constants.OFFLINE_ERRORS.Contains) => "ERROR_TEXT_25",
        { errors: var codes } => $"SERVER_ERROR_TEXT_{codes[0]}",
    };
}

/// <summary>
/// Tells the player that the server failed. One confirmation answers everything that has failed by then, each once; if the server has
/// gone, from what the device keeps.
/// </summary>
public sealed class ServerErrorPrompt(ISceneLoader sceneLoader, Hubline.IPlatformServer server)
{
    private readonly List<Action> _answers = [];
    private LoginServerErrorView? _view;

    public bool IsShown => _view.Exists();

    /// <param name="answer">What to do when the player has confirmed; the same one is done only once.</param>
    public void Show(ServerCommand command, Action answer)
    {
        if (!_answers.Contains(answer))
            _answers.Add(answer);
        ShowAsync(command).Forget();
    }

    /// <summary>Takes the prompt away unanswered.</summary>
    public Task CloseAsync()
    {
        _answers.Clear();
        return IsShown ? sceneLoader.UnloadUIAsync(nameof(LoginServerErrorView), _view) : Task.CompletedTask;
    }

    private async Task ShowAsync(ServerCommand command)
    {
        _view = await sceneLoader.LoadUISceneAsync<LoginServerErrorView>(nameof(LoginServerErrorView));
        if (_view is null)
            return;

        if (_answers.Count == 0)
        {
            // Nobody waits for the player's word any more.
            await CloseAsync();
            return;
        }

        _view.OnConfirm -= HandleConfirm;
        _view.OnConfirm += HandleConfirm;
        _view.ShowErrorString(command);
    }

    private void HandleConfirm(ServerCommand command) => ConfirmAsync().Forget();

    private async Task ConfirmAsync()
    {
        var answers = _answers.ToArray();
        await CloseAsync();
        await server.CheckConnectionStatusAsync();
        foreach (var answer in answers)
            answer();
    }
}
