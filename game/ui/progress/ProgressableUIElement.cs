namespace Amberlea.UI;

/// <summary>A picture that fills as steps are made.</summary>
public sealed class ProgressableUIElement : Component
{
    private int _totalSteps = 1;

    public required Image ProgressImage { get; init; }

    public void Setup(int currentStep, int totalSteps)
    {
        if (totalSteps <= 0)
            throw new ArgumentException("totalSteps cannot be <= 0 to avoid divide-by-zero errors.", nameof(totalSteps));

        _totalSteps = totalSteps;
        SetCurrentStep(currentStep);
    }

    public void SetCurrentStep(int currentStep) => ProgressImage.Fill = currentStep / (float)_totalSteps;
}
