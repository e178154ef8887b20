using System.Numerics;
using Quillon.Keystrand.Localisation;

namespace Amberlea.Garden;

/// <summary>The bowl in the garden: shows how full it is and how long it will take, and a tap empties it.</summary>
public sealed class NectarCollectorView : SortedView
{
    private const int THRESHOLD_INVENTORY_NECTAR_TO_SHOW_ATTENTION = 5;
    private const float COLLECTION_ANIMATION_MAX_DURATION = 1;
    private const float LOWEST_LEVEL = 0.05f;

    // The liquid's picture is as high as its surface when there is next to nothing, and grows by the depth of the glass.
    private const float SURFACE_HEIGHT = 0.22f;
    private const float GLASS_DEPTH = 0.42f;
    private const float DEPTH_STEP = -0.0001f;

    /// <summary>How high the stand lifts the bowl over the flowers in front of it.</summary>
    private const float LIFT = 0.22f;

    private static readonly Vector2 MIDDLE = new(0, 0.5f + LIFT);

    /// <summary>Around the bowl and its stand, from the bowl's place.</summary>
    private static readonly Vector2[] OUTLINE =
        [new(0.2f, -0.33f), new(0.34f, -0.2f), new(0.31f, 0.06f), new(0.42f, 0.3f), new(0.42f, 0.8f), new(0.2f, 0.88f),
            new(-0.2f, 0.88f), new(-0.42f, 0.8f), new(-0.42f, 0.3f), new(-0.31f, 0.06f), new(-0.34f, -0.2f), new(-0.2f, -0.33f)];

    /// <summary>Low on the bowl, so that the tutorial's arrow passes under the sign's board.</summary>
    private static readonly Vector3 ANCHOR = new(0, 0.05f, 0);

    /// <summary>Any further back, and the tutorial's card covers its first line.</summary>
    private static readonly Vector2 SIGN = new(1.26f, 0.22f);

    [Inject] private readonly NectarCollectionController _collector = null!;
    [Inject] private readonly GardenGridEntityListController _garden = null!;
    [Inject] private readonly Inventory _inventory = null!;
    [Inject] private readonly ViewContextListController _viewContexts = null!;
    [Inject] private readonly OffScreenIndicatorPanel _offScreenIndicators = null!;
    [Inject] private readonly ILocalisationProvider _texts = null!;
    [Inject] private readonly AudioController _audio = null!;
    [Inject] private readonly ItemFeedbackHUDSceneController _itemFeedback = null!;

    private SceneObject _bowl = null!;
    private SpriteRenderer _liquid = null!;
    private AttentionBadgeUI _attentionBadge = null!;
    private Label _amountText = null!;
    private LocalisedText _mainSignText = null!;
    private AddressableImage _mainSignIcon = null!;
    private Image _stateSign = null!;
    private LocalisedText _stateSignText = null!;
    private ParticleSystem _speedyNectarSparkles = null!;
    private PowerItemGlow _glow = null!;
    private string _currentMainSignIcon = "";

    public float PercentFull => _collector.CurrentCollectedNectar / (float)_collector.MaxNectarCollectionLimit;

    /// <summary>How high the liquid stands, from 0 to 1.</summary>
    public float LiquidLevel { get; private set; }

    private float LevelToShow => PercentFull > 0 ? Math.Clamp(PercentFull, LOWEST_LEVEL, 1) : 0;

    /// <param name="root">Stands at the bowl's foot.</param>
    public static NectarCollectorView Build(SceneObject root)
    {
        var view = root.Add(new NectarCollectorView { IsByHeightAlone = true });
        var pictures = root.Runtime.Pictures;
        root.Add<PassesDragsToCamera>();
        view._glow = root.Add(new PowerItemGlow { SortingLayer = GardenLayers.THINGS });
        root.AddShadow(width: 1);

        AddSprite(root, "Stand", "nectar-stand", Vector3.Zero);
        view._bowl = root.AddChild("Bowl", new Vector3(0, LIFT, DEPTH_STEP));

        // Not on the root, whose labels and notes are in front of all plants: a flower before the bowl takes its own taps.
        view._bowl.Add(new PolygonShape { Corners = OUTLINE });
        AddSprite(view._bowl, "Back", "nectar-collector", Vector3.Zero);
        view._liquid = AddSprite(view._bowl, "Liquid", "nectar-collector-liquid", new(0, 0.18f, DEPTH_STEP));
        AddSprite(view._bowl, "Glass", "nectar-collector-glass", new(0, 0, 2 * DEPTH_STEP));
        view._speedyNectarSparkles = root.AddChild("Tune", new Vector3(0, 0.8f + LIFT, 0)).Add(new ParticleSystem
        {
            SortingLayer = GardenLayers.MARKERS,
            PlaysAtStart = false,
            Settings = new()
            {
                Pictures = [pictures.Find("particle-note"), pictures.Find("particle-sparkle")],
                Loops = true,
                Rate = 3,
                Area = new(0.6f, 0.1f),
                Fan = 50,
                Speed = new(0.3f, 0.5f),
                Drift = 0.06f,
                Lifetime = new(1.2f, 1.8f),
                Size = new(0.3f, 0.5f),
                SizeOverLife = [0, 1, 1, 0.6f],
                ColorOverLife = [Color.White, Color.White, Color.White.WithAlpha(0)],
            },
        });

        // All that is to be read stands above the rim or back in the meadow, where a flower before the bowl leaves it in sight.
        var labels = root.AddWorldCanvas("Labels", new(0, LIFT), Vector2.Zero, sortingLayer: GardenLayers.EFFECTS);
        view._amountText = labels.AddLabel(
            "Amount", "", TextStyle.Outlined.OneLine().Rimmed(Palette.ROSE.Rim), Layout.Centre(150, 48).Moved(0, 206));
        view._attentionBadge = AttentionBadgeUI.Build(labels, Layout.Centre(56, 56).Moved(84, 150));
        view._amountText.TakesTaps = view._attentionBadge.TakesTaps = true;

        var sign = labels.AddImage("Sign", "nectar-sign", Layout.Centre(0, 0).Moved(SIGN.X * 192, ((SIGN.Y - LIFT) * 192) + 69));
        sign.TakesTaps = false; // Flowers bloom between its posts.
        sign.AddImage("Board", Layout.Fill(11, 11, 11, 65), Color.Clear);
        view._mainSignIcon = sign.AddAddressableImage("Icon", Layout.TopLeft(54, 54).Moved(32, -40));
        view._mainSignText = sign.AddText("Text", "", TextStyle.Detail.Fitted() with { LineHeight = 0.92f }, Layout.Fill(88, 30, 30, 84));
        view._stateSign = sign.AddImage("Fast", "nectar-sign-fast", Layout.Top(0, 0).Moved(0, 44));
        view._stateSignText = view._stateSign.AddText("Text", "", TextStyle.Detail.OneLine(), Layout.Fill(22, 8, 22, 12));
        view._stateSign.Object.Active = view._attentionBadge.Object.Active = view._liquid.Enabled = false;
        return view;

        SpriteRenderer AddSprite(SceneObject parent, string name, string picture, Vector3 place) =>
            parent.AddChild(name, place).Add(new SpriteRenderer { Picture = pictures.Find(picture), SortingLayer = GardenLayers.THINGS });
    }

    public void HandleTap()
    {
        if (_collector.CurrentCollectedNectar > 0)
            _audio.FireAndForget("event:/SFX/GardenScene/Nectar_Clear");
        Tweens.Kill(_bowl.Transform, complete: true);
        _bowl.PunchScale(new(0.08f, -0.08f), 0.32, vibrato: 6);
        _collector.CollectFromNectarCollector();
    }

    /// <returns>Where the dragged item should hover.</returns>
    public Vector2 SetPowerItemDragFeedback(bool shouldShow)
    {
        _glow.SetShown(shouldShow, MIDDLE);
        return Transform.ToWorld(MIDDLE);
    }

    protected override void OnStart()
    {
        base.OnStart();
        SetUpAsync().Forget();
    }

    protected override void OnTapped() => HandleTap();

    private async Task SetUpAsync()
    {
        await Await(_collector.InitialiseAsync());
        ShowLevel(LevelToShow);
        RefreshDisplay();
        Observe<NectarCollectionController.NectarCollectorUpdatedHandler>(
            h => _collector.OnNectarCollectorUpdated += h, h => _collector.OnNectarCollectorUpdated -= h, OnNectarCollectorUpdated);
        Observe<Action<bool>>(
            h => _collector.OnFastNectarStateChanged += h, h => _collector.OnFastNectarStateChanged -= h, OnFastNectarStateChanged);
        Observe<ItemChangedHandler>(h => _inventory.OnItemChanged += h, h => _inventory.OnItemChanged -= h, OnItemChanged);
        Observe(h => _garden.OnHarvestableFlowerChanged += h, h => _garden.OnHarvestableFlowerChanged -= h, () => RefreshDisplay());
        _viewContexts.Register(
            _collector.NectarContextID, Object, () => new(Transform.Position + ANCHOR, isWorldSpace: true));
        if (_collector.IsFull)
            _audio.FireAndForget("event:/SFX/GardenScene/Nectar_Full");
        RefreshAttention();
    }

    private void OnNectarCollectorUpdated(int oldAmount, int newAmount)
    {
        if (_collector.IsFull)
            _audio.FireAndForget("event:/SFX/GardenScene/Nectar_Full");
        else if (oldAmount < newAmount)
            _audio.FireAndForget("event:/SFX/GardenScene/Nectar_Increase");

        var before = oldAmount / (float)_collector.MaxNectarCollectionLimit;
        RefreshDisplay(before);
        RefreshAttention();
        if (newAmount < 1 && oldAmount > 0)
            FlyToCounterAsync(oldAmount, delay: before * COLLECTION_ANIMATION_MAX_DURATION).Forget();
    }

    private void OnFastNectarStateChanged(bool isActive)
    {
        RefreshDisplay();
        if (isActive)
            _speedyNectarSparkles.Play();
        else
            _speedyNectarSparkles.Stop();
    }

    private void OnItemChanged(InventoryCategoryType category, ID itemID, int oldAmount, int newAmount)
    {
        if (category != InventoryCategoryType.UpgradeToken)
            return;

        RefreshDisplay();
        RefreshAttention();
    }

    /// <summary>The nectar is in the inventory already; it flies when the bowl has drained.</summary>
    private async Task FlyToCounterAsync(int amount, float delay)
    {
        await Seconds(delay);
        _itemFeedback.GetViewManager()?.FakeItemChanged(CurrencyType.NECTAR, amount, _collector.NectarContextID);
    }

    /// <param name="percentFullBefore">The more there was, the longer the liquid takes.</param>
    private void RefreshDisplay(float percentFullBefore = 1)
    {
        Tweens.Kill(_liquid);
        var duration = percentFullBefore * COLLECTION_ANIMATION_MAX_DURATION;
        Tweens.Number(_liquid, () => LiquidLevel, ShowLevel, LevelToShow, duration, Ease.InExpo);

        var rate = _collector.CurrentNectarCollectionPerMinute;
        if (rate == 0)
        {
            _mainSignText.SetTextExplicit("");
            return;
        }

        _amountText.Text = $"{_collector.CurrentCollectedNectar}/{_collector.MaxNectarCollectionLimit}";
        RefreshMainSign(rate);
        _stateSign.Object.Active = _collector.FastNectarToCollect > 0;
        _stateSignText.SetTextExplicit(Joined($"{_texts.GetString("FAST_NECTAR_COLON")} {_collector.FastNectarToCollect}"));
    }

    private void RefreshMainSign(float rate)
    {
        var minutes = (int)MathF.Ceiling((_collector.MaxNectarCollectionLimit - _collector.CurrentCollectedNectar) / rate);
        var unit = _texts.GetString(minutes < 2 ? "MINUTE" : "MINUTES");
        if (_collector.IsFull)
            _mainSignText.SetKeyAndUpdate("COLLECT");
        else if (_garden.HarvestableFlowers.Count == 0)
            _mainSignText.SetKeyAndUpdate("NO_FLOWER_READY");
        else
            _mainSignText.SetTextExplicit(Joined($"{_texts.GetString("FULL_IN")} {minutes} {unit}"));

        var icon = _collector.IsFull ? "HUD_NECTAR" : "Timer_Icon";
        if (icon != _currentMainSignIcon)
            _mainSignIcon.LoadSpriteAsyncVoid(_currentMainSignIcon = icon);
    }

    private void RefreshAttention()
    {
        var isWanted = _collector.CurrentCollectedNectar > 0
            && (_collector.IsFull || _inventory.GetAmount(CurrencyType.NECTAR) <= THRESHOLD_INVENTORY_NECTAR_TO_SHOW_ATTENTION);
        _attentionBadge.SetAttentionBadgeLevel(isWanted ? AttentionLevel.High : AttentionLevel.None);
        _offScreenIndicators.SetIndicated(_attentionBadge.Object, isWanted);
    }

    private void ShowLevel(float level)
    {
        LiquidLevel = level;
        _liquid.Enabled = level > 0;
        _liquid.Size = new(_liquid.Picture!.WorldBounds().Width, SURFACE_HEIGHT + (level * GLASS_DEPTH));
    }

    private string Joined(string words) => LanguageConnectionOperator.GetPolishedConnectedLocalizedContent(words, _texts.LanguageCode);
}
