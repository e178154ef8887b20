namespace Amberlea.HUD;

/// <summary>Shows the gift button in a friend's house.</summary>
public sealed class FriendGiftingHUDSceneController() : HUDSceneController("FriendGiftingHUD");
