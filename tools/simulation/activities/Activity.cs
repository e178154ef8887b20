namespace Amberlea.Simulation;

/// <summary>One part of the player's round. She knows what waits, as the badges tell her, and travels only where something does.</summary>
internal abstract class Activity(Player player)
{
    [Inject] private readonly Inventory _inventory = null!;
    [Inject] private readonly DataStore _dataStore = null!;

    private DateTime _dayOfLastTreat;

    protected Player Player => player;
    protected Hands Hands => player.Hands;
    protected Needs Needs => player.Needs;
    protected Inventory Inventory => _inventory;
    protected DataStore DataStore => _dataStore;
    protected int Amber => _inventory.GetAmount(CurrencyType.HC);

    /// <summary>She allows herself one a day.</summary>
    protected bool MayHaveTreat => _dayOfLastTreat != player.Now.Date;

    public abstract void Play();

    protected void HaveTreat() => _dayOfLastTreat = player.Now.Date;

    protected void Did(Deed deed) => player.Journal.Note(deed);
}
