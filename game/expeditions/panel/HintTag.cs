using System.Numerics;
using Quillon.Keystrand.Localisation;

namespace Amberlea.Expeditions;

/// <summary>A few words of advice that pop up when the player hasn't found the way by herself for a while.</summary>
public sealed class HintTag : Component
{
    private SceneObject _bubble = null!;
    private bool _isShown;

    public event Action<bool>? OnShownChanged;

    public static HintTag Build(IPlaced parent, string key, Layout layout)
    {
        var tag = parent.AddPanel("HintTag", layout.Loose()).Add<HintTag>();
        var bubble = tag.AddImage("Bubble", "ui-counter", Layout.Fill());
        bubble.TakesTaps = false;
        bubble.AddText("Text", key, TextStyle.Detail.In(Palette.CORAL.Rim).OneLine(), Layout.Fill(24, 0, 24, 6));
        tag._bubble = bubble.Object;
        tag._bubble.Active = false;
        return tag;
    }

    /// <summary>Begins to wait anew, unless the tag is there already.</summary>
    public void ShowAfter(float seconds)
    {
        if (_isShown)
            return;

        Tweens.Kill(this);
        Tweens.Call(this, seconds, () =>
        {
            (_bubble.Active, _bubble.Transform.LocalScale) = (true, Vector3.Zero);
            Change(isShown: true).ScaleTo(1, 1, Ease.OutBack);
        });
    }

    public void Hide()
    {
        Tweens.Kill(this);
        if (_isShown)
            Change(isShown: false).ScaleTo(0, 0.3, Ease.OutQuint).OnCompleted(() => _bubble.Active = false);
    }

    private SceneObject Change(bool isShown)
    {
        _isShown = isShown;
        OnShownChanged?.Invoke(isShown);
        Tweens.Kill(_bubble.Transform);
        return _bubble;
    }
}
