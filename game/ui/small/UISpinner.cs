namespace Amberlea.UI;

/// <summary>Turns as long as something loads.</summary>
public sealed class UISpinner : Component
{
    /// <summary>Turns a second; read when it starts.</summary>
    public float Speed { get; set; } = 1;

    protected override void OnStart() => this.TurnBy(360, 1 / Speed, Ease.Linear).RepeatForever();
}
