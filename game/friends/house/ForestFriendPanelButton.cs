using System.Numerics;
using Amberlea.Collection;

namespace Amberlea.Friends;

/// <summary>The heart that pops up beside a friend and fills with the friendship. A tap opens the friend's page in the book.</summary>
public sealed class ForestFriendPanelButton : Component
{
    [Inject] private readonly ForestFriendFunctionGeneric _house = null!;
    [Inject] private readonly CollectionUIInfoSceneController _collectionUIInfoSceneController = null!;
    [Inject] private readonly AudioController _audioController = null!;

    private ForestFriendHeart _heart = null!;
    private float _newScaleSize;

    public static ForestFriendPanelButton Build(IPlaced parent, Layout layout)
    {
        var button = parent.AddPanel("Friendship", layout).Add<ForestFriendPanelButton>();
        button._heart = ForestFriendHeart.Build(button, Layout.Fill());
        button.Hide();
        return button;
    }

    /// <param name="targetPoints">What fills the heart.</param>
    public void AnimateFriendshipHeartAppear(int oldPoints, int newPoints, int targetPoints)
    {
        _newScaleSize = Share(newPoints);
        _heart.SetScale(Share(oldPoints));
        this.ScaleTo(1, 0.25, Ease.OutBack);

        float Share(int points) => targetPoints > 0 ? Math.Min(1, (float)points / targetPoints) : 1;
    }

    public Tween AnimateFriendshipHeartPulse() => Tweens.Sequence(this)
        .Append(_heart.Filling.ScaleTo(1.2f * _newScaleSize, 0.3, Ease.OutSine))
        .Append(_heart.Filling.ScaleTo(_newScaleSize, 0.2, Ease.InSine));

    public Tween AnimateFriendshipHeartDisappear() => this.ScaleTo(0, 0.25, Ease.InBack);

    public void Hide()
    {
        Tweens.Kill(this);
        Tweens.Kill(Transform);
        Transform.LocalScale = Vector3.Zero;
    }

    protected override void OnTapped()
    {
        _audioController.FireAndForget("event:/SFX/BasicUI/Button_Special");
        _collectionUIInfoSceneController.OpenMenuAsync(_house.ForestFriendID).Forget();
    }
}

/// <summary>A small heart that flies from the friend to the large one.</summary>
public sealed class AnimationHeart : Component
{
    private float CanvasScale => Object.FindAbove<Canvas>()!.Scale;

    public static AnimationHeart Build(SceneObject canvas) =>
        canvas.AddImage("Heart", "friend-heart", Layout.Centre(96, 90)).Object.Add<AnimationHeart>();

    /// <param name="from">In pixels of the screen.</param>
    /// <param name="degrees">From the right, counter-clockwise.</param>
    public void Burst(Vector2 from, float degrees)
    {
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(degrees));
        Transform.Position = new(from, 0);
        this.MoveTo(from + (new Vector2(cos, sin) * 300 * CanvasScale), 0.5, Ease.OutBack);
    }

    public Tween FlyTo(Vector3 goal)
    {
        var from = Transform.Position;
        return this.MoveAlong([from + new Vector3(0.3f * (goal.X - from.X), 150 * CanvasScale, 0), goal], 0.75, Ease.InSine);
    }

    public sealed class Factory : Factory<AnimationHeart>;
}
