using System.Numerics;
using Quillon.Keystrand.Localisation;

namespace Amberlea.UI;

/// <summary>A hint beside a widget that fades.</summary>
public sealed class FloatingHelpTextUI : Component
{
    private Label _text = null!;
    private float _moveSpeed;

    public float FadeInDuration { get; init; } = 0.2f;

    public float VisibleDuration { get; init; } = 3;

    public float FadeOutDuration { get; init; } = 1;

    /// <param name="parent">Where it's made, until it moves to its widget.</param>
    /// <param name="key">Of the text that it says.</param>
    public static FloatingHelpTextUI Build(SceneObject parent, string key)
    {
        var hint = parent.AddPanel("Hint", Layout.Centre(460, 64)).Add<FloatingHelpTextUI>();
        hint.Object.Add(new Group { TakesTaps = false });
        hint._text = hint.AddText("Text", key, TextStyle.Outlined.Fitted()).Label!;
        return hint;
    }

    [Inject]
    public void Init(SceneObject parent, Vector3 offset, float moveSpeed)
    {
        Object.SetParent(parent, keepPlace: false);
        ((UiRect)Transform).AnchoredPosition = new(offset.X, offset.Y);
        _moveSpeed = moveSpeed;
    }

    protected override void OnStart() => FloatingText.Rise(this, _text, _moveSpeed, FadeInDuration, VisibleDuration, FadeOutDuration);

    /// <summary>Makes one below a widget, at an offset from its middle, that rises by so many pixels a second.</summary>
    public sealed class Factory : Factory<SceneObject, Vector3, float, FloatingHelpTextUI>;
}
