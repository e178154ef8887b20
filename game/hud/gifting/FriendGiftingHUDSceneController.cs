namespace Amberlea.HUD;

/// <summary>Shows the gift button in a friend's house.</summary>
public sealed class FriendGiftingHUDSceneController() : HUDSceneController<FriendGiftingHUDSceneAssistant>("FriendGiftingHUD")
{
    private ID _forestFriendID = null!;

    public Task OpenAsyncForForestFriend(ID forestFriendID)
    {
        _forestFriendID = forestFriendID;
        return LoadSceneAsync();
    }

    public Task CloseMenuAsync() => UnloadSceneAsync();

    protected override Task PostSceneLoadAsync(CancellationToken cancellationToken)
    {
        TargetComponent.SetForestFriendID(_forestFriendID);
        return Task.CompletedTask;
    }
}

[Scene("FriendGiftingHUD")]
public sealed class FriendGiftingHUD : HUDScene<FriendGiftingHUDSceneAssistant>;
