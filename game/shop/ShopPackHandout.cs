namespace Amberlea.Shop;

/// <summary>Gives a pack to the player so that she sees its contents fly out of the card or dialog that showed it.</summary>
public sealed class ShopPackHandout(ShopOfferController offers, ViewContextListController anchors)
{
    /// <param name="sources">Where each entry starts. Those that have no place of their own start side by side at the last.</param>
    public void Give(ShopPackData pack, params IReadOnlyList<UiRect> sources)
    {
        // Every card and dialog has the same anchors, so they exist only for the moment of the take.
        var scopes = Enumerable.Range(0, pack.Items.Count).Select(i =>
        {
            var source = sources[Math.Min(i, sources.Count - 1)];
            var area = source.WorldRect;
            var share = sources.Count == pack.Items.Count ? 0.5f : (i + 0.5f) / pack.Items.Count;
            var start = new ViewContext(new(area.X + (share * area.Size.X), area.Centre.Y, 0), isWorldSpace: false);
            return anchors.CreateViewContextProviderScope(ShopOfferController.GetPackItemContextID(i), source.Object, () => start);
        }).ToList();
        offers.GiveItemsToPlayer(pack);
        scopes.ForEach(scope => scope.Dispose());
    }
}
