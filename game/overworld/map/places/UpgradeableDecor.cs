namespace Amberlea.Overworld;

/// <summary>
/// Scenery whose look follows the tokens that the player holds. While the map is open it changes only in the rebuild sequence.
/// </summary>
public sealed class UpgradeableDecor : Component
{
    private const double REST_SECONDS = 0.5;

    [Inject] private readonly Inventory _inventory = null!;

    private bool _isRebuildSequenceActive;

    public event Action? OnAppearanceChanged;

    /// <summary>From the finest look to the plain one.</summary>
    public required IReadOnlyList<TokenToSpriteEntry> SpriteUpgrades { get; init; }

    /// <summary>While it is on, the look before the newest one is shown.</summary>
    public void SetRebuildSequenceActive(bool isActive)
    {
        _isRebuildSequenceActive = isActive;
        RefreshDecorAppearance();
    }

    public async Task RebuildSequenceAsync(float startDelay)
    {
        await Seconds(startDelay);
        await MapEffects.TransformAsync(this, () => SetRebuildSequenceActive(false));
        await Seconds(REST_SECONDS);
    }

    public void RefreshDecorAppearance()
    {
        var earned = SpriteUpgrades.TakeWhile(look => look.Token is not null && !_inventory.HasAny(look.Token)).Count();
        var shown = SpriteUpgrades[Math.Min(earned + (_isRebuildSequenceActive ? 1 : 0), SpriteUpgrades.Count - 1)];
        var sprite = Object.Get<SpriteRenderer>()!;
        sprite.Enabled = shown.DisplaySprite is not null;
        if (shown.DisplaySprite is { } key)
            sprite.Picture = Object.Runtime.Pictures.Find(key);
        OnAppearanceChanged?.Invoke();
    }

    protected override void OnCreated() => RefreshDecorAppearance();

    /// <param name="Token">None for the look that needs nothing.</param>
    /// <param name="DisplaySprite">The key of a picture; none where nothing is to be seen.</param>
    public sealed record TokenToSpriteEntry(ID? Token, string? DisplaySprite);
}
