namespace Amberlea.UI;

/// <summary>An icon that turns grey for what the player has.</summary>
public abstract class AvailabilityIcon : Component
{
    private static readonly Color GREY = new(164 / 255f, 164 / 255f, 164 / 255f, 230 / 255f);

    public required Image Image { get; init; }

    public void SetImageColourAccordingToAvailablitiy(bool available) => Image.Color = available ? GREY : Color.White;
}

public sealed class BeeIcon : AvailabilityIcon;

public sealed class CostIcon : AvailabilityIcon;

public sealed class RewardIcon : AvailabilityIcon;
