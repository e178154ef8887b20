/*
 * Places a bee in the hive and keeps her speech bubble in line with the inventory. StartAsync
 * looks up the station that belongs to her, fills the bubble and then listens for item changes.
 * These only set a flag, which the next frame turns into one refresh, however many items changed.
 * The refresh compares the craftable items with those already shown and restarts the icons only if
 * they differ. A bee without a station has an empty list, and so no bubble.
 */
using Amberlea.Recipes;

namespace Amberlea.Hive;

/// <summary>A bee at home in the hive. A crafter's speech bubble shows, one after the other, what she could make right now.</summary>
public sealed class HiveWorkshopBeeView : Component
{
    private const float HEIGHT = 0.62f;
    private const float FIGURE_SIZE = 1.3f;
    private const float ICON_DELAY = 0.25f;
    private const float ICON_FADE = 0.5f;
    private const float ICON_STAY = 3;

    [Inject] private readonly DataStore _dataStore = null!;
    [Inject] private readonly HiveManager _hiveManager = null!;
    [Inject] private readonly RecipeManager _recipeManager = null!;
    [Inject] private readonly Inventory _inventory = null!;
    [Inject] private readonly SpriteAddressProvider _spriteAddressProvider = null!;
    private SceneObject _speechBubbleHolder = null!;
    private AddressableSpriteRenderer _speechBubbleIcon = null!;
    private ID? _hiveStationID;
    /// <summary>
    /// What the bubble shows now. It starts empty like the hidden bubble, so a first result without
    /// items needs no work.
    /// </summary>
    private List<ID> _recipeIconList = [];
    private Tween? _iconSequence;
    /// <summary>
    /// Only counts up and is not reset for a new list; the remainder in the loop keeps it within
    /// range.
    /// </summary>
    private int _iconDisplayIndex;
    private bool _refreshSpeechBubble;

    public required string BeeID { get; init; }

    /// <summary>She is hidden until the scene knows that she is at home.</summary>
    public static HiveWorkshopBeeView Build(SceneObject root, string beeID, string animation, bool facesRight)
    {
        var bee = root.Add(new HiveWorkshopBeeView { BeeID = beeID });
        root.AddShadow(new(0.9f, 0.7f));
        var figure = root.AddAt("Figure", new(0, HEIGHT), FIGURE_SIZE).Add(new SkeletonRenderer { SortingLayer = HiveLayers.FIGURES });
        figure.Show(root.Runtime.Skeletons.Find("bee"), beeID);
        figure.Skeleton!.FlipX = !facesRight;
        // Starting at different points keeps bees with the same animation from moving in step.
        figure.Skeleton.Play(animation, loop: true).Time = root.Runtime.Looks.Range(0f, 4f);

        root.Add<PassesDragsToCamera>();
        root.AddAt("Touch", new(0, HEIGHT)).Add(new CircleShape { Radius = 0.6f });
        bee._speechBubbleHolder = root.AddAt("Bubble", new(0, HEIGHT + 0.62f));
        bee._speechBubbleHolder.Show("hive-bubble", HiveLayers.MARKERS).CatchTaps();
        var icon = bee._speechBubbleHolder.AddAt("Icon", new(0, 0.46f), scale: 0.54f);
        icon.Add(new SpriteRenderer { SortingLayer = HiveLayers.MARKERS, OrderInLayer = 1 });
        bee._speechBubbleIcon = icon.Add<AddressableSpriteRenderer>();
        root.Active = bee._speechBubbleHolder.Active = false;
        return bee;
    }

    public void RefreshSpeechBubbleDisplayIcons()
    {
        var craftable = FindCraftableItems();
        // Order counts in this comparison. An equal list leaves the running icons alone, which
        // would otherwise start over at every item change.
        if (craftable.SequenceEqual(_recipeIconList))
            return;

        // The old sequence holds on to the old list and would go on changing the icon.
        _iconSequence?.Kill();
        _recipeIconList = craftable;
        _speechBubbleHolder.Active = craftable.Count > 0;
        if (craftable.Count == 0)
            return;

        var icon = _speechBubbleIcon.SpriteRenderer;
        // Starts unseen, so the picture of the previous item doesn't show while the new one loads.
        icon.Color = Color.White.WithAlpha(0);
        // A single item fades in and stays, with nothing to alternate with.
        if (craftable.Count == 1)
        {
            ShowIcon(craftable[0]);
            _iconSequence = icon.FadeTo(1, ICON_FADE);
            return;
        }

        // Each turn takes 0.25 + 0.5 + 3 + 0.5 = 4.25 s, and the picture changes only while the
        // icon is unseen. The index goes up before it is used: from 0, three items appear as 1, 2,
        // 0.
        _iconSequence = Tweens.Sequence(this)
            .Call(() => ShowIcon(craftable[++_iconDisplayIndex % craftable.Count]))
            .Interval(ICON_DELAY)
            .Append(icon.FadeTo(1, ICON_FADE))
            .Interval(ICON_STAY)
            .Append(icon.FadeTo(0, ICON_FADE))
            .RepeatForever();
    }

    /// <summary>A click on a crafter, or on what she asks for, means her desk. The others wave.</summary>
    protected override void OnTapped()
    {
        // A bee without a station matches no desk and waves. For a crafter the desk itself decides
        // whether the tap opens anything.
        if (Object.Scene.FindAll<HiveStationView>().FirstOrDefault(station => station.StationID == _hiveStationID) is { } desk)
            desk.HandleTap();
        else
            Object.Find<SkeletonRenderer>()!.Skeleton!.PlayBetween("Wave");
    }

    protected override void OnStart() => StartAsync().Forget();

    protected override void OnFrame(float delta)
    {
        if (!_refreshSpeechBubble)
            return;

        _refreshSpeechBubble = false;
        RefreshSpeechBubbleDisplayIcons();
    }

    private async Task StartAsync()
    {
        await Await(_recipeManager.InitialiseAsync());
        // Needed before the first refresh, which finds nothing to craft without a station.
        _hiveStationID = _dataStore.Get<HiveStationData>().Items.FirstOrDefault(station => station.BeeID == BeeID)?.ID;
        RefreshSpeechBubbleDisplayIcons();
        Observe<ItemChangedHandler>(
            h => _inventory.OnItemChanged += h, h => _inventory.OnItemChanged -= h, (_, _, _, _) => _refreshSpeechBubble = true);
    }

    /// <summary>
    /// Yields the results of recipes, not the recipes, and keeps only those whose ingredients are
    /// all in the inventory. A group without discovered recipes adds nothing, and two craftable
    /// recipes with the same result list it twice.
    /// </summary>
    private List<ID> FindCraftableItems() => _hiveStationID is null ? [] :
    [
        .. _hiveManager.GetListOfUnlockedRecipeGroupsForStation(_hiveStationID)
            .SelectMany(group => _recipeManager.GetDiscoveredRecipesForRecipeGroup(group) ?? [])
            .Select(_dataStore.Get<RecipeData>().Get)
            .Where(recipe => _inventory.HasAmount(recipe.RequiredItems))
            .Select(recipe => recipe.ResultID),
    ];

    private void ShowIcon(ID itemID) =>
        _speechBubbleIcon.LoadSpriteAsyncVoid(_spriteAddressProvider.GetItemAddress(itemID, useDiscoveredState: true));
}
