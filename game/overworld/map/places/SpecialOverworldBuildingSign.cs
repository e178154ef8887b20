namespace Amberlea.Overworld;

/// <summary>The sign before a store or a home that can be entered. A tap on it is one on its house.</summary>
public sealed class SpecialOverworldBuildingSign : Component
{
    private Action? _buttonAction;

    public static SpecialOverworldBuildingSign Build(SceneObject house, string picture)
    {
        var sprite = house.AddSprite("Sign", picture, MapLayers.Standing(new(0.48f, -0.36f)));
        sprite.Object.Add<BoxShape>().Fit(sprite.LocalBounds);
        sprite.Object.Add<PassesDragsToCamera>();
        return sprite.Object.Add<SpecialOverworldBuildingSign>();
    }

    public void SetButtonAction(Action? buttonAction) => _buttonAction = buttonAction;

    protected override void OnTapped() => _buttonAction?.Invoke();
}
