using Gatewise.Managers;
using Quillon.Kilnwork;

namespace Amberlea.Core;

/// <summary>Ends the running game when something has failed that nobody handles.</summary>
public sealed class ErrorHandler
{
    private readonly ErrorDialogController _errorDialogController;
    private readonly ErrorLoggingManager _errorLoggingManager;
    private readonly BuildConfiguration _buildConfiguration;

    public ErrorHandler(
        ErrorDialogController errorDialogController, ErrorLoggingManager errorLoggingManager, BuildConfiguration buildConfiguration)
    {
        (
            _errorDialogController,
            _errorLoggingManager,
            _buildConfiguration) = (errorDialogController, errorLoggingManager, buildConfiguration);
        errorLoggingManager.OnErrorRaised += HandleException;
    }

    private void HandleException(string logString, string stackTrace)
    {
        if (!_errorDialogController.IsShowingError)
            ShowAsync(_buildConfiguration.EnableDeveloperFeatures ? $"{logString}\n{stackTrace}" : null).Forget();
    }

    /// <summary>While the dialog is up, nothing more is reported.</summary>
    private async Task ShowAsync(string? text)
    {
        _errorLoggingManager.PauseLogging(true);
        await _errorDialogController.ShowCriticalErrorDialogAsync(text);
        _errorLoggingManager.PauseLogging(false);
    }
}
