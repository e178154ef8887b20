namespace Amberlea.UI;

/// <summary>A row of leaves, one for each step; those to come are grey.</summary>
public sealed class SeedlingProgressBar : Component
{
    private static readonly Color TO_COME = new(0.5f, 0.5f, 0.5f, 1);

    public int TotalSteps { get; private set; }

    public static SeedlingProgressBar Build(IPlaced parent, Layout layout)
    {
        var row = parent.AddPanel("Steps", layout);
        row.Add(new LineLayout { Spacing = 4, Align = new(0.5f) });
        return row.Add<SeedlingProgressBar>();
    }

    public void Setup(int currentStep, int totalSteps)
    {
        TotalSteps = totalSteps;
        SetState(currentStep);
    }

    public void SetState(int currentStep)
    {
        Object.DestroyChildren();
        for (var step = 0; step < TotalSteps; step++)
        {
            var leaf = Object.AddImage($"Step {step + 1}", "icon-leaf", Layout.Centre(48, 48));
            if (step >= currentStep)
                leaf.Color = TO_COME;
        }
    }
}
