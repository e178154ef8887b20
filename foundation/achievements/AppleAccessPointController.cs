namespace Quillon.Achievements;

public enum ScreenCorner
{
    TopLeft,
    TopRight,
    BottomLeft,
    BottomRight,
}

/// <summary>
/// Where a signed-in player should find the button that some game services lay over the game. A device without such a
/// button shows nothing.
/// </summary>
public sealed class AppleAccessPointController(PlatformSocialInitializer platformSocialInitializer)
{
    /// <summary>Nothing while the button is to be hidden.</summary>
    public ScreenCorner? Corner { get; private set; }

    public void ShowAccessPointActiveTopLeft() => SetAccessPointActive(ScreenCorner.TopLeft);

    public void ShowAccessPointActiveTopRight() => SetAccessPointActive(ScreenCorner.TopRight);

    public void ShowAccessPointActiveBottomLeft() => SetAccessPointActive(ScreenCorner.BottomLeft);

    public void ShowAccessPointActiveBottomRight() => SetAccessPointActive(ScreenCorner.BottomRight);

    public void HideAccessPoint() => SetAccessPointActive(null);

    private void SetAccessPointActive(ScreenCorner? corner)
    {
        if (platformSocialInitializer.IsAuthenticated())
            Corner = corner;
    }
}
