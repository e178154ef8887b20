using System.Numerics;
using Engine;

namespace Gatewise;

/// <summary>The look that a game gives all its <see cref="LoginPanel"/>s.</summary>
public sealed record LoginPanelConfig(Picture BackgroundSprite, TextStyle Title, TextStyle Description);

/// <summary>The look that a game gives all its <see cref="LoginPanelButton"/>s.</summary>
public sealed record LoginPanelButtonConfig(Picture BackgroundSprite, TextStyle Title);

/// <summary>Gives a panel of a sign-in screen a shared look. Without a config it keeps its own.</summary>
public sealed class LoginPanel : Component
{
    public LoginPanelConfig? Config { get; init; }

    public required Image Background { get; init; }

    public Label? TitleLabel { get; init; }

    public Label? DescLabel { get; init; }

    protected override void OnCreated()
    {
        if (Config is null)
            return;

        Background.Picture = Config.BackgroundSprite;
        TitleLabel?.Style = Config.Title;
        DescLabel?.Style = Config.Description;
    }
}

/// <summary>Gives a button of a sign-in screen a shared look, and lets it give way under the finger.</summary>
public sealed class LoginPanelButton : Component
{
    private Vector3? _startPosition;

    public LoginPanelButtonConfig? Config { get; init; }

    public required Image Background { get; init; }

    public required Label TitleLabel { get; init; }

    public Vector2 PressOffset { get; init; } = new(5, -5);

    protected override void OnCreated()
    {
        if (Config is null)
            return;

        Background.Picture = Config.BackgroundSprite;
        (TitleLabel.Style, TitleLabel.TakesTaps) = (Config.Title, false);
    }

    protected override void OnPointerDown(Pointer pointer)
    {
        _startPosition ??= Background.Transform.LocalPosition;
        Background.Transform.LocalPosition = _startPosition.Value + new Vector3(PressOffset, 0);
    }

    protected override void OnPointerUp(Pointer pointer)
    {
        if (_startPosition is { } start)
            Background.Transform.LocalPosition = start;
    }
}
