using Amberlea.Garden;

namespace Amberlea.Tutorials;

/// <summary>
/// Keeps a new player from waiting: while the main tutorial runs, young flowers and vegetables rest for three seconds only.
/// </summary>
public sealed class NurtureSpeedUp(GardenGridEntityListController garden)
{
    private const double REST_SECONDS = 3;

    private bool _isOn;

    public void Start()
    {
        _isOn = true;
        garden.OnFlowerCreated += Follow;
        garden.OnCropCreated += Follow;
        foreach (var plant in garden.AllPlants.Where(plant => plant is FlowerController or CropController).ToList())
            Follow(plant);
    }

    public void Stop()
    {
        _isOn = false;
        garden.OnFlowerCreated -= Follow;
        garden.OnCropCreated -= Follow;
    }

    private void Follow(PlantController plant)
    {
        plant.OnInteractionCooldownStarted += () => ShortenRest(plant);

        // A visit that ended while the game was closed has begun its rest unheard.
        ShortenRest(plant);
    }

    private void ShortenRest(PlantController plant)
    {
        if (_isOn && plant is { Model.CurrentStageIndex: 0, InteractionCooldownTimer: { SecondsRemaining: > REST_SECONDS } rest })
            rest.HurryTimeByAmount(TimeSpan.FromSeconds(rest.SecondsRemaining - REST_SECONDS));
    }
}
