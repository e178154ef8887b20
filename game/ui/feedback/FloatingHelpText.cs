using System.Numerics;
using Quillon.Keystrand.Localisation;

namespace Amberlea.UI;

/// <summary>A hint at a place in the world that rises and fades.</summary>
public sealed class FloatingHelpText : Component
{
    private Label _text = null!;

    public float FadeInDuration { get; init; } = 0.2f;

    public float VisibleDuration { get; init; } = 3;

    public float FadeOutDuration { get; init; } = 1;

    /// <summary>In units of the world a second.</summary>
    public float MoveSpeed { get; init; } = 1;

    /// <param name="key">Of the text that it says.</param>
    /// <param name="text">For a hint with times or a speed of its own.</param>
    public static FloatingHelpText Build(SceneObject root, string key, int sortingLayer, FloatingHelpText? text = null)
    {
        text = root.Add(text ?? new());
        var canvas = root.AddWorldCanvas("Canvas", Vector2.Zero, new(1100, 200), sortingLayer: sortingLayer);
        text._text = canvas.AddText("Text", key, TextStyle.InWorld).Label!;
        return text;
    }

    [Inject]
    public void Init(Vector3 worldPosition) => Transform.Position = worldPosition;

    protected override void OnStart() => FloatingText.Rise(this, _text, MoveSpeed, FadeInDuration, VisibleDuration, FadeOutDuration);

    /// <summary>Makes one at a place in the world.</summary>
    public sealed class Factory : Factory<Vector3, FloatingHelpText>;
}

/// <summary>The motion that all floating hints have.</summary>
internal static class FloatingText
{
    public static void Rise(Component hint, Label text, float speed, float fadeIn, float visible, float fadeOut)
    {
        var duration = fadeIn + visible + fadeOut;
        text.Alpha = 0;
        hint.MoveYTo(hint.Transform.Position.Y + (duration * speed), duration, Ease.OutSine);
        Tweens.Sequence(hint)
            .Append(text.FadeTo(1, fadeIn))
            .Interval(visible)
            .Append(text.FadeTo(0, fadeOut))
            .Call(hint.Object.Destroy);
    }
}
