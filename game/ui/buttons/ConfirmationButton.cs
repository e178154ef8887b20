using Quillon.Keystrand.Localisation;

namespace Amberlea.UI;

/// <summary>A button for what costs something or can't be undone: only a second tap, soon after the first, does it.</summary>
public sealed class ConfirmationButton : Button
{
    private const string HELP_TEXT_ID = "ConfirmationButton";

    /// <summary>Time to read the question and to answer it.</summary>
    private const double CONFIRMATION_COOLDOWN = 4;

    /// <summary>A usual double click is over by then. A slow one gets no more time here: who knows the question answers it soon.</summary>
    private const double READING_SECONDS = 0.45;

    [Inject, Named(HELP_TEXT_ID)] private readonly FloatingHelpTextUI.Factory _floatingHelpTextFactory = null!;
    [Inject] private readonly AudioController _audioController = null!;
    [Inject] private readonly ILocalisationProvider _localisationProvider = null!;

    private bool _enableConfirmation = true;
    private float _moveSpeed;
    private double _askedAt;
    private (string Text, Color Color)? _usualLabel;
    private Tween? _confirmationCooldown;
    private FloatingHelpTextUI? _confirmationHelpText;

    /// <summary>The colour of the text while the button waits for the second tap.</summary>
    public Color ConfirmableColor { get; set; } = Palette.UNAFFORDABLE;

    /// <summary>Where the hint stands, measured from the middle of the button.</summary>
    public System.Numerics.Vector2 FloatingHelpTextOffset { get; set; } = new(0, -84);

    private bool IsConfirmable => _confirmationCooldown is not null;

    /// <summary>Binds the hint that a scene's confirmation buttons show, on its first canvas.</summary>
    public static void Install(Bindings bindings) => bindings.Factory<FloatingHelpTextUI.Factory>()
        .From(bindings.Container.Scene.Find<Canvas>()!.Object, parent => FloatingHelpTextUI.Build(parent, "CONFIRM_HELP"))
        .Id(HELP_TEXT_ID);

    /// <summary>Forgets a first tap.</summary>
    /// <param name="enableConfirmation">Off: the button does what it does at the first tap.</param>
    /// <param name="moveSpeed">How fast the hint rises.</param>
    public void EnableConfirmation(bool enableConfirmation, float moveSpeed)
    {
        _moveSpeed = moveSpeed;
        DeactivateConfirmation();
        _enableConfirmation = enableConfirmation;
    }

    protected override void Click()
    {
        if (!_enableConfirmation)
        {
            base.Click();
            return;
        }

        // Who double-clicks out of habit hasn't seen the question yet. A slow frame in between doesn't count.
        var now = Object.Runtime.Clock.GameSeconds;
        if (IsConfirmable && now - _askedAt < READING_SECONDS)
            return;

        _audioController.FireAndForget("event:/SFX/BasicUI/Button_Generic");
        if (IsConfirmable)
        {
            base.Click();
            DeactivateConfirmation();
        }
        else
        {
            _askedAt = now;
            ActivateConfirmation();
        }
    }

    protected override void OnSwitchedOff()
    {
        base.OnSwitchedOff();
        DeactivateConfirmation();
    }

    private void ActivateConfirmation()
    {
        if (Label is { } label)
        {
            _usualLabel = (label.Text, label.Color);
            label.Text = _localisationProvider.GetString("CONFIRM");
            label.Color = ConfirmableColor;
        }

        if (!_confirmationHelpText.Exists())
            _confirmationHelpText = _floatingHelpTextFactory.Create(Object, new(FloatingHelpTextOffset, 0), _moveSpeed);
        _confirmationCooldown = Tweens.Call(this, CONFIRMATION_COOLDOWN, DeactivateConfirmation);
    }

    private void DeactivateConfirmation()
    {
        if (_confirmationCooldown is not { } cooldown)
            return;

        _confirmationCooldown = null;
        cooldown.Kill();
        if (_usualLabel is var (text, color) && Label is { } label)
            (label.Text, label.Color) = (text, color);
        _usualLabel = null;
        if (_confirmationHelpText.Exists())
            _confirmationHelpText.Object.Destroy();
    }
}
