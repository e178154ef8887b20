namespace Amberlea.Friends;

/// <summary>One friend of the running game: the saved friendship, and the time until the next wish.</summary>
public sealed class ForestFriend
{
    private readonly Timer.Factory _timerFactory;

    private ForestFriend(ForestFriendStateModel model, Timer.Factory timerFactory) => (Model, _timerFactory) = (model, timerFactory);

    public delegate void ForestFriendStateChangedHandler(ID forestFriendID);

    public event ForestFriendStateChangedHandler? OnNextRequestTimerComplete;

    public ForestFriendStateModel Model { get; }

    public ID EntityID => Model.EntityID;

    public int FriendshipPoints
    {
        get => Model.FriendshipPoints;
        set => Model.FriendshipPoints = value;
    }

    /// <inheritdoc cref="ForestFriendStateModel.FriendshipLevel"/>
    public int FriendshipLevel
    {
        get => Model.FriendshipLevel;
        set => Model.FriendshipLevel = value;
    }

    public VisitBoon NextVisitBoon
    {
        get => Model.NextVisitBoon;
        set => Model.NextVisitBoon = value;
    }

    public List<ForestFriendRequestModel> ActiveRequests => Model.ActiveRequests;

    /// <summary>How many of each item the player has given.</summary>
    public Dictionary<string, int> GiftedItemLookup => Model.GiftedItemAmounts;

    public List<string> VisitQuipQueue => Model.VisitQuipQueue;

    public Timer? NextRequestTimer
    {
        get;
        set => (field, Model.NextRequestTimerModel) = (value, value?.Model);
    }

    public void CreateNewNextRequestTimer() =>
        NextRequestTimer = _timerFactory.Create(ForestFriendManager.TIME_BETWEEN_ITEM_REQUESTS, InvokeOnNextRequestTimerComplete);

    private void InvokeOnNextRequestTimerComplete() => OnNextRequestTimerComplete?.Invoke(EntityID);

    /// <summary>Makes friends, and registers each with the manager.</summary>
    public sealed class Factory(Lazy<ForestFriendManager> manager, Timer.Factory timerFactory, Timer.ExistingFactory existingTimerFactory)
    {
        /// <summary>Makes a friend whom the player hasn't met yet. One who is registered already stays as she is.</summary>
        public ForestFriend Create(ID entityID) => Create(new ForestFriendStateModel { EntityID = entityID });

        public ForestFriend Create(ForestFriendStateModel model)
        {
            var friend = new ForestFriend(model, timerFactory);
            if (existingTimerFactory.Resume(model.NextRequestTimerModel, friend.InvokeOnNextRequestTimerComplete) is { } timer)
                friend.NextRequestTimer = timer;
            manager.Value.RegisterForestFriend(friend);
            return friend;
        }
    }
}
