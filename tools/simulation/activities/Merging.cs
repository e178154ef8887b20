using Amberlea.Hive;

namespace Amberlea.Simulation;

/// <summary>The merge table: fives whenever they are there, threes when something is wanted or the table fills up.</summary>
internal sealed class Merging(Player player) : Activity(player)
{
    private const double SECONDS_PER_DRAG = 0.8;
    private const int ROOM_TO_POUR = 4;
    private const int ROOM_TO_WAIT_FOR_FIVES = 12;
    private const int AMBER_FOR_OFFERS = 60;
    private const int LITTLE_NECTAR = 20;

    [Inject] private readonly HiveManager _hive = null!;
    [Inject] private readonly MergeGridController _table = null!;
    [Inject] private readonly MergeHelper _helper = null!;
    [Inject] private readonly MergeCommandSolver _solver = null!;

    private DateTime _dayOfLastSweep;

    private int Room => _table.GetEmptyCellCount();

    /// <summary>What she would open next: what leads to something missing goes first.</summary>
    private ID? NextBundle
    {
        get
        {
            var stored = _hive.ProcessedItemBundleDataList.Select(bundle => bundle.BundleID).ToList();
            return stored.Find(IsWanted)
                ?? (_hive.IsHoneyBundleReady ? HiveManager.HONEY_BUNDLE_ID : _hive.IsSeedsBundleReady ? HiveManager.SEEDS_BUNDLE_ID : null)
                ?? stored.FirstOrDefault();

            bool IsWanted(ID bundle) =>
                DataStore.Get<ItemBundleData>().Get(bundle).ItemSelection1 is [var first, ..] && Needs.LeadsToMissing(first.ItemID);
        }
    }

    public override void Play()
    {
        if (NextMove() is null)
            return;

        Hands.GoTo(Place.Hive);
        var cover = Hands.Find<MergeTableCoverButtonView>()!;
        Hands.Until(() => _hive.IsInMergeMode, "the merge table", () => Hands.TryTapInWorld(cover.Object));
        while (NextMove() is { } move)
        {
            move();
            Hands.Wait(SECONDS_PER_DRAG);
            Hands.Settle();
        }

        Hands.Until(() => !_hive.IsInMergeMode, "the way back from the table", () => Hands.TryTap("Back"));
    }

    private Action? NextMove()
    {
        foreach (var (cell, item) in _table.AllGridItems)
        {
            if (_helper.IsItemCollectable(item))
                return () => Take(cell);
        }

        var room = Room;
        var kinds = _table.AllGridItems.Where(piece => _helper.IsMergeable(piece.Value)).ToLookup(piece => piece.Value, piece => piece.Key);
        if (kinds.FirstOrDefault(kind => kind.Count() >= 5) is { } five)
            return () => Gather([.. five], count: 5);
        if (NextBundle is { } bundle && room >= ROOM_TO_POUR)
            return () => Open(bundle);
        if (kinds.Where(kind => kind.Count() >= 3 && (room < ROOM_TO_WAIT_FOR_FIVES || IsSeed(kind.Key) || Needs.LeadsToMissing(kind.Key)))
            .MinBy(kind => WorthOf(kind.Key)) is { } three)
            return () => Gather([.. three], count: 3);

        foreach (var (cell, item) in _table.AllGridItems)
        {
            if (_helper.IsMergeTableOffer(item))
                return () => AnswerOffer(cell);
        }

        // The broom makes room for a bundle that waits, and once a day it brings a little nectar if that is short.
        if (kinds.MinBy(kind => (Needs.LeadsToMissing(kind.Key), kind.Count(), WorthOf(kind.Key))) is not { } odd)
            return null;

        var wantsNectar = Needs.Spare(CurrencyType.NECTAR) < LITTLE_NECTAR && _dayOfLastSweep != Player.Now.Date;
        return NextBundle is not null || (wantsNectar && !Needs.LeadsToMissing(odd.Key)) ? () => Sweep(odd.First()) : null;
    }

    private static bool IsSeed(ID item) => item.Value.StartsWith("ITEM_FLOWER", StringComparison.Ordinal);

    private float WorthOf(ID item) => DataStore.Get<ItemData>().Get(item).HCValue;

    private void Take(Vector2Int cell)
    {
        _table.TryCollectItem(cell);
        Did(Deed.TakeFromTable);
        Needs.Plan();
    }

    private void Open(ID bundle)
    {
        Hands.Tap($"{bundle}/Button");
        Did(Deed.OpenBundle);
    }

    /// <summary>One drag: the merge if enough pieces hang together, or else one more piece to the largest group.</summary>
    private void Gather(List<Vector2Int> pieces, int count)
    {
        var drags = pieces.SelectMany(_ => pieces, (from, to) => (From: from, To: to, Group: _table.CalculateMatchCluster(from, to)));
        var (from, to, group) = drags.MaxBy(drag => drag.Group?.Count ?? 0);
        if (group!.Count >= count)
        {
            Did(Deed.Merge);
        }
        else
        {
            to = group.Skip(1).SelectMany(_table.GetAdjacentCells).Where(_table.IsCellUnlocked).Except(pieces).MinBy(_table.HasItem);
            from = pieces.Except(group).First();
        }

        _solver.TryMove(from, to)!.Execute();
    }

    private void AnswerOffer(Vector2Int cell)
    {
        _table.TryCollectItem(cell);
        if (Amber >= AMBER_FOR_OFFERS && MayHaveTreat)
        {
            HaveTreat();
            Hands.Agree();
        }

        Did(Deed.AnswerOffer);
    }

    private void Sweep(Vector2Int cell)
    {
        var item = _table.TryGetItem(cell);
        var place = Hands.Find<MergeGridView>()!.ConvertCellPositionToWorldPosition(cell);
        Hands.Until(() => Hands.Find<MergeGridClearAbilityIcon>() is not null, "the broom");
        Hands.LookAt(place);
        Hands.Drag(Hands.Find<MergeGridClearAbilityIcon>()!.Object, place);
        Hands.Agree();
        Assert.True(_table.TryGetItem(cell) != item, $"The broom left {item} on {cell}.");
        _dayOfLastSweep = Player.Now.Date;
        Did(Deed.Sweep);
    }
}
