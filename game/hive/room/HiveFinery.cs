using System.Numerics;

namespace Amberlea.Hive;

/// <summary>Until the great table is dug out the hall has cobwebs and dust; from then on there is bunting below the window.</summary>
public sealed class HiveFinery : Component
{
    private const float FADING = 0.8f;

    /// <summary>A web hangs from the corner of what stands at its place; the scale's sign turns it to the other side.</summary>
    private static readonly (Vector2 Place, float Width, float Height)[] COBWEBS =
    [
        (new(-7.05f, 5.25f), 0.9f, 0.9f),
        (new(7.4f, 6.7f), -1, 1),
        (new(-4.12f, 6.45f), 1.1f, 1.1f),
        (new(1.1f, 4.55f), 0.7f, 0.7f),
        (new(-9.3f, 6.3f), 1, 1),
    ];

    private static readonly Vector2[] DUST = [new(-3.4f, 3.4f), new(3.6f, 3.2f), new(-4.6f, -2.45f), new(4.9f, -2.3f)];

    [Inject] private readonly HiveManager _hiveManager = null!;
    private readonly List<SpriteRenderer> _neglect = [];
    private SpriteRenderer _bunting = null!;

    public static void Build(SceneObject room)
    {
        var finery = room.AddAt("Finery").Add<HiveFinery>();
        finery._bunting = finery.Object.AddAt("Bunting", new(0, 3.5f)).Show("hive-bunting", HiveLayers.ROOM, order: 2);
        foreach (var (place, width, height) in COBWEBS)
        {
            var web = finery.Object.AddAt("Cobweb", place);
            web.Transform.LocalScale = new(width, height, 1);
            finery._neglect.Add(web.Show("hive-cobweb", HiveLayers.ROOM, order: 2));
        }

        foreach (var place in DUST)
            finery._neglect.Add(finery.Object.AddAt("Dust", place).Show("hive-dust", HiveLayers.ROOM, order: 2));
    }

    protected override void OnStart()
    {
        var isClean = _hiveManager.MergeTableUnlocked;
        _bunting.Color = Color.White.WithAlpha(isClean ? 1 : 0);
        foreach (var picture in _neglect)
            picture.Color = Color.White.WithAlpha(isClean ? 0 : 1);
        if (!isClean)
            Observe<HiveManager.OnUpgradeTokenEarnedHandler>(
                h => _hiveManager.OnUpgradeTokenEarned += h, h => _hiveManager.OnUpgradeTokenEarned -= h, _ => CleanUp());
    }

    private void CleanUp()
    {
        _bunting.FadeTo(1, FADING);
        foreach (var picture in _neglect)
            picture.FadeTo(0, FADING);
    }
}
