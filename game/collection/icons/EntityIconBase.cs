using Amberlea.Bees;

namespace Amberlea.Collection;

/// <summary>
/// A picture of somebody or something in the book. A kind of icon says which picture, whether it's known, when it wears a badge
/// and what a tap does.
/// </summary>
public abstract class EntityIconBase : Component
{
    private const float SPRITE_FADE_DURATION = 0.2f;

    private static readonly Color UNKNOWN_VEIL = Palette.CARD_LINE.WithAlpha(0.84f);

    [Inject] private readonly CollectionUIInformation _information = null!;
    [Inject] private readonly BeeChoreListController _beeChoreListController = null!;
    [Inject] private readonly AudioController _audioController = null!;
    [Inject] private readonly CollectionUIInfoSceneController _infoSceneController = null!;
    private AttentionBadgeUI? _attentionBadge;

    protected ID EntityID { get; private set; } = null!;

    protected AddressableImage Portrait { get; private set; } = null!;

    protected CollectionUIInformation Information => _information;

    protected BeeChoreListController Chores => _beeChoreListController;

    protected abstract bool EntityIsDiscovered { get; }

    protected abstract string IconImageSpriteAddress { get; }

    /// <summary>Drawn over the portrait, such as a tree's fruit.</summary>
    protected virtual string? IconImageOverlaySpriteAddress => null;

    /// <summary>Pales the portrait to a silhouette.</summary>
    protected virtual bool IsVeiled => !EntityIsDiscovered;

    /// <summary>Counts only for an icon that has a badge.</summary>
    protected virtual bool NeedsAttention => EntityIsDiscovered && !_information.HasIDBeenViewed(EntityID);

    protected virtual Action? OnButtonClicked => null;

    /// <summary>Adds an icon that is nothing but its picture.</summary>
    public static TIcon Build<TIcon>(IPlaced parent, ID id, Layout layout)
        where TIcon : EntityIconBase, new() => Attach(new TIcon(), parent.AddPanel("Icon", layout), id, portrait: Layout.Fill());

    public void RefreshAttentionBadges()
    {
        if (_attentionBadge is not null)
            _attentionBadge.SetAttentionBadgeLevel(NeedsAttention ? AttentionLevel.High : AttentionLevel.None);
    }

    protected static TIcon Attach<TIcon>(TIcon icon, SceneObject frame, ID id, Layout portrait)
        where TIcon : EntityIconBase
    {
        frame.Add(icon).EntityID = id;
        icon.Portrait = frame.AddAddressableImage("Portrait", portrait);
        return icon;
    }

    /// <summary>Adds an icon in a cell of wax, named like what it shows.</summary>
    protected static TIcon BuildInSlot<TIcon>(IPlaced parent, ID id)
        where TIcon : EntityIconBase, new()
    {
        const float SIZE = ItemInformationBase.SLOT_SIZE;
        var slot = parent.AddPanel(id.Value, Layout.Centre(SIZE, SIZE));
        slot.AddImage("Cell", "ui-slot", Layout.Centre(SIZE, SIZE));
        return Attach(new TIcon(), slot, id, Layout.Centre(SIZE * 0.72f, SIZE * 0.72f).Moved(0, 4));
    }

    protected void AddBadge(float right, float top) =>
        _attentionBadge = AttentionBadgeUI.Build(this, Layout.TopRight(48, 48).Moved(-right, -top));

    protected void OpenInfoScene() => _infoSceneController.OpenMenuAsync(EntityID).Forget();

    protected override void OnStart()
    {
        Observe(
            h => _information.OnEntityIconMarkedAsViewed += h, h => _information.OnEntityIconMarkedAsViewed -= h, RefreshAttentionBadges);
        Observe<BeeChoreListController.BeeStateChanged>(
            h => _beeChoreListController.OnBeeChoreClaimed += h,
            h => _beeChoreListController.OnBeeChoreClaimed -= h,
            _ => RefreshAttentionBadges());
        RefreshAttentionBadges();
        ShowPicturesAsync().Forget();
        if (EntityIsDiscovered && OnButtonClicked is { } action)
        {
            Object.Add(new Button()).OnClicked += () =>
            {
                _audioController.FireAndForget("event:/SFX/Other/Select_Entity");
                action();
            };
        }
    }

    /// <summary>The picture's rectangle about its pivot, in units of the world.</summary>
    private static Rect BoundsOf(Picture picture) => new SpriteRenderer { Picture = picture }.LocalBounds;

    private async Task ShowPicturesAsync()
    {
        var fade = Portrait.Object.Add(new Group { Alpha = 0 });
        Portrait.Cover = IsVeiled ? UNKNOWN_VEIL : default;
        await Await(Portrait.LoadSpriteAsync(IconImageSpriteAddress));
        if (IconImageOverlaySpriteAddress is { } key)
        {
            var overlay = Portrait.AddAddressableImage("Overlay", Layout.Centre(0, 0));
            await Await(overlay.LoadSpriteAsync(key));
            AlignWithPortrait(overlay);
        }

        fade.FadeTo(1, SPRITE_FADE_DURATION);
    }

    /// <summary>Both pictures are cut to their drawings, so only their pivots say how they lie to each other.</summary>
    private void AlignWithPortrait(Image overlay)
    {
        if (Portrait.Picture is not { } below || overlay.Picture is not { } above)
            return;

        var (portrait, fruit) = (BoundsOf(below), BoundsOf(above));
        var scale = Math.Min(Portrait.Rect.Width / portrait.Width, Portrait.Rect.Height / portrait.Height);
        (overlay.Rect.Size, overlay.Rect.AnchoredPosition) = (fruit.Size * scale, (fruit.Centre - portrait.Centre) * scale);
    }
}
