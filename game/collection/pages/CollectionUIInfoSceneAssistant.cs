namespace Amberlea.Collection;

/// <summary>A smaller book that lies open at one page: it picks the page for an ID, and pays for the first look at it.</summary>
public sealed class CollectionUIInfoSceneAssistant : SceneAssistant
{
    [Inject] private readonly InventoryCategoryLookup _inventoryCategoryLookup = null!;
    [Inject] private readonly AudioController _audioController = null!;
    private PanelFrame _frame = null!;

    public static CollectionUIInfoSceneAssistant Build(Canvas canvas)
    {
        var assistant = canvas.Object.Add<CollectionUIInfoSceneAssistant>();
        assistant._frame = canvas.AddBook(title: "", Layout.Centre(1500, 900).Moved(0, -30));
        assistant._frame.OpensAtStart = false;
        assistant._frame.OnCloseRequested +=
            () => assistant._audioController.FireAndForget("event:/SFX/BasicUI/Menu_Close_Generic");
        return assistant;
    }

    public void Setup(ID id)
    {
        var panel = CreatePanel(id);
        Object.Scene.Container.Assemble(() => panel.Build(_frame, id));
        OpenAsync(panel).Forget();
    }

    private InfoPanelBase CreatePanel(ID id) => GuestCollectionData.GuestLookup.ContainsKey(id)
        ? new InfoPanelGuest()
        : _inventoryCategoryLookup[id] switch
        {
            InventoryCategoryType.Flower or InventoryCategoryType.Tree => new InfoPanelPlants(),
            InventoryCategoryType.ForestFriend => new InfoPanelFriends(),
            InventoryCategoryType.Bee => new InfoPanelBees(),
            var category => throw new InvalidOperationException($"Collection UI Info scene cannot be built from type: {category}"),
        };

    private async Task OpenAsync(InfoPanelBase panel)
    {
        await _frame.AnimateInAsync();
        panel.GiveRewardsOnFirstOpen();
    }
}
