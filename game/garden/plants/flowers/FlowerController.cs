using Amberlea.Bees;

namespace Amberlea.Garden;

/// <summary>
/// A plant that holds nectar once it blooms. When the collector has emptied it, it is tired until it has rested or been watered.
/// It also grows one clipping a day.
/// </summary>
public sealed class FlowerController : PlantController
{
    private static readonly TimeSpan CLIPPING_GENERATION_TIME = TimeSpan.FromDays(1);

    private readonly int _nectarCooldownTime;

    public FlowerController(FlowerModel model, DataStore dataStore, BeeActionSettings beeActionSettings)
        : this(model, dataStore.Get<FlowerData>().Get(model.ItemID), beeActionSettings)
    {
    }

    private FlowerController(FlowerModel model, FlowerData data, BeeActionSettings bees)
        : base(model, data)
    {
        _nectarCooldownTime = data.HarvestCooldown;
        ClippingItemID = data.ClippingID ?? throw new InvalidOperationException("Flower data has no ClippingID");
        FootprintID = data.FootprintID ?? FootprintID;
        model.NectarCapacity = data.NectarCapacity;
        SequenceModel.FixProgressionElements(() => FlowerProgressionSequenceModel.CreateProgressionSequence(data, bees));
    }

    /// <summary>A clipping is ready, or was collected.</summary>
    public event Action? OnClippingStateUpdated;

    public event Action? OnEmptyNectarCooldownTimerStarted;

    /// <summary>Comes just before the nectar is back.</summary>
    public event Action? OnEmptyNectarCooldownTimerCompleted;

    /// <summary>An idle bee sets out to play at harvesting this flower. It passes the entity ID.</summary>
    public event Action<string>? OnFakeHarvestStarted;

    public event Action<string>? OnFakeHarvestEnd;

    public new FlowerModel Model => (FlowerModel)base.Model;

    public ID ClippingItemID { get; }

    public bool ClippingReady
    {
        get => Model.IsClippingReady;
        set => Model.IsClippingReady = value;
    }

    public Timer? NextClippingTimer
    {
        get;
        private set => (field, Model.NextClippingTimerModel) = (value, value?.Model);
    }

    /// <summary>Runs while the flower is tired.</summary>
    public Timer? EmptyNectarCooldownTimer
    {
        get;
        private set => (field, Model.EmptyNectarCooldownTimerModel) = (value, value?.Model);
    }

    /// <param name="secondsSinceCollection">How long ago the nectar was drawn, when the collector catches up. It counts as rest.</param>
    public void DeductNectar(int nectarAmount, long secondsSinceCollection)
    {
        Model.CurrentNectar -= nectarAmount;
        if (Model.CurrentNectar < 0)
            throw new ArgumentException("nectarAmount must not cause CurrentNectar to become a negative number", nameof(nectarAmount));

        if (!Model.IsTired || EmptyNectarCooldownTimer is not null)
            return;

        if (secondsSinceCollection >= _nectarCooldownTime)
        {
            Refill();
            return;
        }

        EmptyNectarCooldownTimer = StartTimer(_nectarCooldownTime - secondsSinceCollection, OnNectarCooldownTimerFinished);
        OnEmptyNectarCooldownTimerStarted?.Invoke();
        Garden.RemoveFromHarvestableFlowers(this);
    }

    /// <summary>Gives the clipping and lets the next one grow. Ask <see cref="ClippingReady"/> first.</summary>
    public void ClippingCollected()
    {
        Give(new(ClippingItemID, 1));
        ClippingReady = false;
        CreateNewNextClippingTimer();
        OnClippingStateUpdated?.Invoke();
    }

    public override void StopTimers()
    {
        base.StopTimers();
        NextClippingTimer?.Stop();
        EmptyNectarCooldownTimer?.Stop();
    }

    public void FakeHarvestStart() => OnFakeHarvestStarted?.Invoke(EntityID);

    public void FakeHarvestEnd() => OnFakeHarvestEnd?.Invoke(EntityID);

    protected override void SetTimers(Timer.ExistingFactory timerFactory)
    {
        base.SetTimers(timerFactory);
        if (Model.NextClippingTimerModel is { } clipping)
            NextClippingTimer = timerFactory.Resume(clipping, OnClippingTimerFinished);
        else if (Stage == FlowerStage.Harvesting && !ClippingReady)
            CreateNewNextClippingTimer();

        if (Model.EmptyNectarCooldownTimerModel is { } rest)
            EmptyNectarCooldownTimer = timerFactory.Resume(rest, OnNectarCooldownTimerFinished);
        else if (Model.IsTired)
            Refill();
    }

    protected override void StageCompleted()
    {
        base.StageCompleted();
        if (Stage != FlowerStage.Harvesting)
            return;

        if (!Model.IsTired)
            Garden.AddToHarvestableFlowers(this);
        CreateNewNextClippingTimer();
    }

    /// <summary>A flower in bloom doesn't rest after a visit: it has been watered.</summary>
    protected override void CreateNewInteractionCooldownTimer()
    {
        if (Stage == FlowerStage.Harvesting)
            EmptyNectarCooldownTimer?.HurryTimerFully();
        else
            base.CreateNewInteractionCooldownTimer();
    }

    private void Refill()
    {
        Model.RefillNectar();
        if (Stage == FlowerStage.Harvesting)
            Garden.AddToHarvestableFlowers(this);
    }

    private void OnNectarCooldownTimerFinished()
    {
        EmptyNectarCooldownTimer = null;
        OnEmptyNectarCooldownTimerCompleted?.Invoke();
        Refill();
    }

    private void CreateNewNextClippingTimer()
    {
        NextClippingTimer?.Stop();
        NextClippingTimer = StartTimer(CLIPPING_GENERATION_TIME.TotalSeconds, OnClippingTimerFinished);
    }

    private void OnClippingTimerFinished()
    {
        NextClippingTimer = null;
        ClippingReady = true;
        OnClippingStateUpdated?.Invoke();
    }

    public sealed class ExistingFactory : Factory<FlowerModel, FlowerController>;

    public sealed class NewFactory(
        ExistingFactory controllers, GardenGridEntityListController garden, DataStore dataStore, BeeActionSettings bees)
        : EntityControllerFromIDFactory<FlowerController>
    {
        public override FlowerController Create(ID itemID, Vector2Int gridPosition) =>
            Create(itemID, gridPosition, stageIndex: 0, interactionCount: 0);

        /// <summary>Plants a flower that has come some way already.</summary>
        public FlowerController Create(ID itemID, Vector2Int gridPosition, int stageIndex, int interactionCount)
        {
            var stages = FlowerProgressionSequenceModel.CreateProgressionSequence(dataStore.Get<FlowerData>().Get(itemID), bees);
            var flower = controllers.Create(new(itemID, gridPosition, new(stages, stageIndex, interactionCount)));
            garden.Register(flower);
            return flower;
        }
    }
}
