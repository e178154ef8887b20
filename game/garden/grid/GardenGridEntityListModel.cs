using Newtonsoft.Json;
using Quillon.Keystrand.Data;

namespace Amberlea.Garden;

/// <summary>What the save keeps of the garden: everything in it by entity ID, and what has happened there.</summary>
[SavedObject]
public sealed class GardenGridEntityListModel : IDataBucket
{
    [Saved("AllFlowers")] public Dictionary<string, FlowerModel> AllFlowerModels { get; private set; } = ByEntityID<FlowerModel>();

    [Saved("AllMines")]
    [JsonConverter(typeof(MineModelDictionaryConverter))]
    public Dictionary<string, MineModel> AllMineModels { get; private set; } = ByEntityID<MineModel>();

    [Saved("AllCrops")] public Dictionary<string, CropModel> AllCropModels { get; private set; } = ByEntityID<CropModel>();

    [Saved("AllShrubs")] public Dictionary<string, ShrubModel> AllShrubModels { get; private set; } = ByEntityID<ShrubModel>();

    [Saved("AllTrees")] public Dictionary<string, TreeModel> AllTreeModels { get; private set; } = ByEntityID<TreeModel>();

    [Saved("AllWeeds")] public Dictionary<string, WeedModel> AllWeedModels { get; private set; } = ByEntityID<WeedModel>();

    [Saved("AllDecorations")]
    public Dictionary<string, DecorationModel> AllDecorationModels { get; private set; } = ByEntityID<DecorationModel>();

    /// <summary>The kinds of plants that have bloomed, and the decorations that the player has had.</summary>
    [Saved] public HashSet<ID> AllDiscoveredEntities { get; private set; } = [];

    /// <summary>What the player has bought or won by its name, and so knows before it blooms.</summary>
    [Saved] public HashSet<ID> NamedItems { get; private set; } = [];

    /// <summary>Cells on which the starting garden puts nothing again: something was placed there, or an obstacle cleared.</summary>
    [Saved] public HashSet<Vector2Int> AllModifiedTiles { get; private set; } = [];

    /// <summary>The player has dragged something in the edit menu.</summary>
    [Saved] public bool HasMovedEntity { get; set; }

    public void Clear()
    {
        AllFlowerModels.Clear();
        AllMineModels.Clear();
        AllCropModels.Clear();
        AllShrubModels.Clear();
        AllTreeModels.Clear();
        AllWeedModels.Clear();
        AllDecorationModels.Clear();
        AllDiscoveredEntities.Clear();
        NamedItems.Clear();
        AllModifiedTiles.Clear();
        HasMovedEntity = false;
    }

    public void PostDeserialise()
    {
        RestoreIDs(AllFlowerModels);
        RestoreIDs(AllMineModels);
        RestoreIDs(AllCropModels);
        RestoreIDs(AllShrubModels);
        RestoreIDs(AllTreeModels);
        RestoreIDs(AllWeedModels);
        RestoreIDs(AllDecorationModels);
    }

    /// <summary>An entity outlives the loss of its ID, since its key says the same.</summary>
    private static void RestoreIDs<TModel>(Dictionary<string, TModel> models)
        where TModel : GridEntityModel
    {
        foreach (var (entityID, model) in models)
            model.EntityID = entityID;
    }

    private static Dictionary<string, TModel> ByEntityID<TModel>() => new(StringComparer.OrdinalIgnoreCase);

    /// <summary>Leaves untouched obstacles out of the save: the starting garden makes them anew.</summary>
    private sealed class MineModelDictionaryConverter : JsonConverter<Dictionary<string, MineModel>>
    {
        public override void WriteJson(JsonWriter writer, Dictionary<string, MineModel>? value, JsonSerializer serializer)
        {
            ArgumentNullException.ThrowIfNull(value);
            serializer.Serialize(writer, value.Where(entry => !entry.Value.IsDefault).ToDictionary());
        }

        public override Dictionary<string, MineModel> ReadJson(
            JsonReader reader, Type objectType, Dictionary<string, MineModel>? existingValue, bool hasExistingValue,
            JsonSerializer serializer)
        {
            ArgumentNullException.ThrowIfNull(existingValue);
            existingValue.Clear();
            if (reader.TokenType != JsonToken.Null)
                serializer.Populate(reader, existingValue);
            return existingValue;
        }
    }
}
