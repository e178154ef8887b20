namespace Amberlea.Friends;

/// <summary>A heart of wax with a red one that grows inside it.</summary>
public sealed class ForestFriendHeart : Component
{
    public Image Filling { get; private set; } = null!;

    public static ForestFriendHeart Build(IPlaced parent, Layout layout)
    {
        var heart = parent.AddImage("Heart", "friend-heart-empty", layout).Object.Add<ForestFriendHeart>();
        heart.Filling = heart.AddImage("Filling", "friend-heart", Layout.Fill());
        return heart;
    }

    public void SetScale(float heartScale) => Filling.Transform.LocalScale = new(heartScale, heartScale, 0);

    /// <summary>Fills the heart as one of a row with one for each level. The one in progress never looks empty or full.</summary>
    public void Show(int index, ForestFriend friend, int targetPoints)
    {
        var progress = targetPoints > 0 ? (float)friend.FriendshipPoints / targetPoints : 1;
        SetScale(index < friend.FriendshipLevel ? 1 : index == friend.FriendshipLevel ? Math.Clamp(progress, 0.05f, 0.95f) : 0);
    }
}
