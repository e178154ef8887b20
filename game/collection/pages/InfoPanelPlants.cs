using System.Globalization;
using Amberlea.Garden;
using Quillon.Keystrand.Localisation;

namespace Amberlea.Collection;

/// <summary>A plant's page, with its five ages, how long it rests and what it gives.</summary>
public sealed class InfoPanelPlants : InfoPanelBase
{
    protected override (string Title, string? Sub, string Description) Texts
    {
        get
        {
            if (DataStore.Get<TreeData>().TryGet(EntityID, out var tree))
                return (tree.Name, tree.SciName, tree.Description);

            var plant = DataStore.Get<FlowerData>().Get(EntityID);
            return (plant.Name, plant.SciName, plant.Description);
        }
    }

    protected override void BuildPages(SceneObject left, SceneObject board)
    {
        EntityIconBase.Build<PlantIconDisplay>(left, EntityID, Layout.Top(420, 420).Moved(0, -70));
        var stages = left.AddImage("Stages", "ui-card", STRIP);
        stages.Object.Add(new LineLayout { Align = new(0.5f), Spacing = 2 });
        for (var stage = 0; stage <= PlantIconBase.LAST_STAGE; stage++)
            EntityIconBase.Build<PlantIconStage>(stages, EntityID, Layout.Centre(110, 110)).Stage = stage;

        board.Add(new LineLayout { IsColumn = true, Spacing = 10, Align = new(0.5f, 1) });
        board.Add(new ChoresBoardPlant { PlantID = EntityID });
    }
}

/// <summary>The facts about a plant, one on each card.</summary>
public sealed class ChoresBoardPlant : Component
{
    [Inject] private readonly DataStore _dataStore = null!;
    [Inject] private readonly TimeHelper _timeHelper = null!;

    public required ID PlantID { get; init; }

    protected override void OnStart()
    {
        if (_dataStore.Get<TreeData>().TryGet(PlantID, out var tree))
        {
            AddHarvest(tree.FruitReward);
            return;
        }

        var plant = _dataStore.Get<FlowerData>().Get(PlantID);
        AddTime("NURTURE_COOLDOWN", plant.NurtureCooldown);
        if (plant.Group != FlowerGroup.CROP)
            AddTime(plant.Group == FlowerGroup.SHRUB ? "HARVEST_COOLDOWN" : "TIRED_COOLDOWN", plant.HarvestCooldown);
        if (plant.Group == FlowerGroup.FLOWER)
            AddRow("NECTAR_STORE", plant.NectarCapacity.ToString(CultureInfo.InvariantCulture), CurrencyType.NECTAR);
        else if (plant.ItemPerHarvest is { } harvest)
            AddHarvest(harvest);
    }

    private void AddHarvest(ID itemID) => AddRow("REWARD_COOLDOWN", "1", itemID);

    private void AddTime(string titleKey, int seconds) =>
        AddRow(titleKey, _timeHelper.GetPreviewTimeString(TimeSpan.FromSeconds(seconds), includeSeconds: true), "icon-clock");

    private void AddRow(string titleKey, string value, string picture)
    {
        var card = this.AddImage(titleKey, "ui-card", Layout.Centre(InfoPanelBase.COLUMN, 112));
        card.AddText("Title", titleKey, TextStyle.Body.At(0, 0.5f).Fitted(), Layout.Fill(26, 10, 290, 10));
        card.AddLabel("Value", value, TextStyle.Counter.At(1, 0.5f).OneLine(), Layout.Right(180, 60).Moved(-106, 0));
        card.AddAddressableImage("Icon", Layout.Right(76, 76).Moved(-20, 0)).LoadSpriteAsyncVoid(picture);
    }
}
