/*
 * Draws the closed merge table and turns a tap on it into merge mode. Build makes the parts, and
 * StartAsync waits for the hive's data, subscribes to changes, draws the present state once and
 * only then sets the flag that lets taps and the frame check through. FitToTable follows the
 * unlocked cells, RefreshCoverButton fades the cover with merge mode, and RefreshAttentionBadge
 * decides on the badge and the off-screen arrow. Bundle readiness is compared in OnFrame, as none
 * of the observed events stands for it.
 */
using System.Numerics;
using Amberlea.Garden;
using Amberlea.Overworld;

namespace Amberlea.Hive;

/// <summary>
/// What lies over the merge table: rubble until the hive is mended, then caps of clear wax, with cushions around it as long as there is
/// room. A tap enters merge mode.
/// </summary>
public sealed class MergeTableCoverButtonView : SortedView
{
    /// <summary>
    /// Fades are paced by speed: a whole fade in takes 1/5 = 0.2 s and a whole fade out 1/4 = 0.25
    /// s after its delay. One that starts halfway takes half as long.
    /// </summary>
    private const float FADE_IN_SPEED = 5;
    private const float FADE_OUT_SPEED = 4;
    private const float FADE_OUT_DELAY = 0.05f;

    /// <summary>The room that a cushion needs beside the table.</summary>
    private const float ELBOW_ROOM = 1.05f;

    private static readonly (string Picture, Vector2 Place)[] CUSHIONS =
    [
        ("hive-cushion-teal", new(-2.3f, 1.3f)),
        ("hive-cushion-rose", new(2.3f, 1.3f)),
        ("hive-cushion-rose", new(-2.35f, -1.6f)),
        ("hive-cushion-sky", new(2.35f, -1.6f)),
    ];

    [Inject] private readonly Inventory _inventory = null!;
    [Inject] private readonly OffScreenIndicatorPanel _arrows = null!;
    [Inject] private readonly HiveManager _hiveManager = null!;
    [Inject] private readonly MergeGridController _table = null!;
    [Inject] private readonly MergeGridView _tableView = null!;
    [Inject] private readonly AudioController _audioController = null!;
    [Inject] private readonly GardenSceneController _garden = null!;
    [Inject] private readonly OverworldSceneController _overworld = null!;
    private (Tilemap Map, Tile Tile) _caps;
    private List<SpriteRenderer> _cushions = null!;
    private CircleShape _tapBounds = null!;
    private SceneObject _rubble = null!;
    private AttentionBadgeUI _badge = null!;
    private bool _isInitialised;
    /// <summary>
    /// Readiness at the last refresh of the badge; OnFrame refreshes again only when it differs.
    /// </summary>
    private bool _wasGeneratorReady;

    private bool IsUncovered => _hiveManager.MergeTableUnlocked;

    private bool IsGeneratorReady => _hiveManager.IsHoneyBundleReady || _hiveManager.IsSeedsBundleReady;

    public static MergeTableCoverButtonView Build(SceneObject root)
    {
        var cover = root.Add<MergeTableCoverButtonView>();
        cover.Object.Add<PassesDragsToCamera>();
        cover._caps = MergeGridView.AddCells(root, "merge-cell-cover", HiveLayers.COVER);
        cover._tapBounds = cover._caps.Map.Object.Add<CircleShape>();
        cover._rubble = root.AddAt("Rubble");
        cover._rubble.Show("merge-table-rubble", HiveLayers.COVER, order: 1);
        cover._cushions = [.. CUSHIONS.Select(c => root.AddAt("Cushion", c.Place, scale: 0.9f).Show(c.Picture, HiveLayers.THINGS))];
        // Its place depends on the unlocked area, so FitToTable moves its parent later.
        cover._badge = root.AddBadge(Vector2.Zero);
        return cover;
    }

    public void HandleTap()
    {
        // Taps are refused while another scene is loading or open, so merge mode can't start
        // underneath it.
        if (!_isInitialised || !IsUncovered || _garden.IsLoadingOrLoaded || _overworld.IsLoadingOrLoaded)
            return;

        _audioController.FireAndForget("event:/SFX/HiveScene/Merge_Table_Interact");
        _audioController.FireAndForget("event:/SFX/BasicUI/Zoom_In_Generic");
        _hiveManager.EnterMergeMode(isEnteringMergeMode: true);
    }

    protected override void OnTapped() => HandleTap();

    protected override void OnCreated() => _rubble.Active = !IsUncovered;

    protected override void OnStart() => StartAsync().Forget();

    protected override void OnFrame(float delta)
    {
        if (_isInitialised && IsGeneratorReady != _wasGeneratorReady)
            RefreshAttentionBadge();
    }

    private async Task StartAsync()
    {
        await Await(_hiveManager.InitialiseAsync());
        Observe<ItemChangedHandler>(
            h => _inventory.OnItemChanged += h, h => _inventory.OnItemChanged -= h, (_, _, _, _) => RefreshAttentionBadge());
        Observe<Action<IReadOnlyCollection<Vector2Int>>>(
            h => _table.OnSectionUnlocked += h, h => _table.OnSectionUnlocked -= h, _ => FitToTable());
        Observe<HiveManager.MergeModeStateChangedDelegate>(
            h => _hiveManager.OnMergeModeStateChanged += h, h => _hiveManager.OnMergeModeStateChanged -= h, RefreshCoverButton);
        // The events report only later changes, so the present state has to be drawn by hand.
        FitToTable();
        RefreshCoverButton(_hiveManager.IsInMergeMode);
        _isInitialised = true;
    }

    private void FitToTable()
    {
        foreach (var cell in _table.AllGridCells.Where(_table.IsCellUnlocked))
        {
            _caps.Map.SetTile(cell, _caps.Tile);
            // A cushion that is once too close stays off, since &= can't turn it on again. With
            // the root unscaled at the world's origin, the one at (2.3, 1.3) is about 0.85 from a
            // cell at (1.5, 1) and goes, but about 1.33 from a cell at (1, 1) and stays.
            foreach (var cushion in _cushions)
                cushion.Enabled &= Vector2.Distance(cushion.Transform.Position.AsVector2(), _caps.Map.CellToWorld(cell)) > ELBOW_ROOM;
        }

        var bounds = _tableView.UnlockedBounds;
        (_tapBounds.Offset, _tapBounds.Radius) = (bounds.Centre, Math.Max(bounds.Width, bounds.Height) / 2);
        _badge.Object.Parent!.Transform.Position = new(bounds.Centre + (bounds.Size * new Vector2(0.29f, 0.42f)), 0);
        // Asking for the rubble too limits the dust to the moment of uncovering. A table that was
        // open when the view was created has none left to clear.
        if (IsUncovered && _rubble.Active)
        {
            _rubble.Active = false;
            HiveEffects.Dust(Object, Transform.Position);
        }
    }

    private void RefreshCoverButton(bool isInMergeMode)
    {
        if (Object.IsEnding)
            return;

        // In merge mode the cover is faded but still there, so it must stop taking taps.
        _tapBounds.Enabled = !isInMergeMode;
        foreach (var part in _cushions.Append<ITinted>(_caps.Map))
        {
            // Ends the opposite fade, which would otherwise work against the new one when the mode
            // changes quickly.
            Tweens.Kill(part);
            if (isInMergeMode)
                part.FadeTo(0, Pace.PerSecond(FADE_OUT_SPEED), Ease.InOutQuart).After(FADE_OUT_DELAY);
            else
                part.FadeTo(1, Pace.PerSecond(FADE_IN_SPEED), Ease.InOutQuart);
        }

        RefreshAttentionBadge();
    }

    private void RefreshAttentionBadge()
    {
        // Noted even when the badge stays empty, or OnFrame would call this again on every frame
        // in merge mode.
        _wasGeneratorReady = IsGeneratorReady;
        var level = IsUncovered && !_hiveManager.IsInMergeMode ? FindAttentionLevel() : AttentionLevel.None;
        _badge.SetAttentionBadgeLevel(level);
        _arrows.SetIndicated(Object, level == AttentionLevel.High);
    }

    /// <summary>High for something to collect or a fresh bundle to pour, low for the rest of an opened one.</summary>
    private AttentionLevel FindAttentionLevel()
    {
        // A bundle can't be poured onto a full table, so without an empty cell none counts. One
        // partly opened bundle and a free cell give Low; the same bundle with no free cell gives
        // None, if nothing else is ready.
        var pourable = _table.GetEmptyCellCount() > 0 ? _hiveManager.ProcessedItemBundleDataList : [];
        if (IsGeneratorReady || _table.HasAnyCollectableItems() || pourable.Any(bundle => !bundle.IsPartiallyOpened))
            return AttentionLevel.High;
        return pourable.Count > 0 ? AttentionLevel.Low : AttentionLevel.None;
    }
}
