/*
 * Tries out the signs that belong to things in the world: timers over plants, a floating hint and
 * arrows to what lies off the screen. Fill hides the page's canvas, builds the arrow panel on an
 * overlay and adds Things to the scene; Bind then finds that panel and binds the factories for
 * timers and hints. Once injected and started, Things waits for the inventory and places the
 * plants with their signs.
 */
using System.Numerics;

namespace Amberlea.Gallery;

/// <summary>What floats over the world and points into it. The plants move, so that one is always out of sight.</summary>
[Scene(KEY + "/Outside")]
public sealed class OutsidePage() : GalleryPage("Outside")
{
    public override void Bind(Bindings bindings)
    {
        SampleGame.Bind(bindings);
        var scene = bindings.Container.Scene;
        // Fill must have built the panel by now, as Find looks for it in the scene; the
        // exclamation mark only quiets the compiler and does not guard against null.
        OffScreenIndicatorPanel.Install(bindings, scene.Find<OffScreenIndicatorPanel>()!);
        bindings.Factory<PlantTimerText.Factory>().From("Timer", root => PlantTimerText.Build(root, 2));
        bindings.Factory<FloatingHelpText.Factory>().From("Hint", root => FloatingHelpText.Build(root, "They are not alike.", 2));
    }

    protected override void Fill(Canvas canvas)
    {
        // The world is to be seen here instead of the paper, so the signs and the way back need a
        // canvas that stays active.
        canvas.Object.Active = false;
        var scene = canvas.Object.Scene;
        var overlay = scene.AddCanvas("Signs", 1);
        OffScreenIndicatorPanel.Build(overlay);
        AddWayBack(overlay, KEY, Layout.BottomLeft(0, 0).Moved(40, 40));
        scene.Add("Garden").Add<Things>();
    }

    private sealed class Things : Component
    {
        private OffScreenIndicatorPanel _arrows = null!;
        private PlantTimerText.Factory _timers = null!;
        private FloatingHelpText.Factory _hints = null!;
        private Inventory _inventory = null!;

        [Inject]
        public void Init(
            OffScreenIndicatorPanel arrows, PlantTimerText.Factory timers, FloatingHelpText.Factory hints, Inventory inventory) =>
            (_arrows, _timers, _hints, _inventory) = (arrows, timers, hints, inventory);

        protected override void OnStart()
        {
            // The background belongs to the runtime and outlives this scene, which is why
            // OnDestroyed sets it to black again.
            Object.Runtime.Drawing.Background = Palette.GRASS_FAR;
            ShowAsync().Forget();
        }

        protected override void OnDestroyed() => Object.Runtime.Drawing.Background = Color.Black;

        private async Task ShowAsync()
        {
            await Await(_inventory.InitialisationAwaiter);
            // The times differ in length to show different readings: 5000 seconds are 1 h 23 min
            // 20 s, 400 are 6 min 40 s, and 25 run out while one watches.
            AddTimer("FLOWER_004_Active", new(-3.5f, -1, 0), 5000);
            AddTimer("FLOWER_101_Active", new(0, -1, 0), 25);
            AddTimer("TREE_001_stage03", new(3.5f, -1, 0), 400);
            // These stand far to the right, far to the left and high above the middle, well away
            // from the three plants with timers, to give the arrows something to point at.
            foreach (var (picture, place) in new[] { ("FLOWER_024_Active", new Vector2(14, 3)), ("TREE_001_stage05_harvest", new(-14, -3)),
                ("FLOWER_001_Active", new(1, 9)) })
                _arrows.RegisterIndicatorTarget(AddThing(picture, new(place, 0)));
            _hints.Create(new(0, 2, 0));
        }

        /// <summary>
        /// Puts a plant in the world and a timer over it that counts down from the given seconds.
        /// </summary>
        private void AddTimer(string picture, Vector3 place, double seconds)
        {
            var clock = Object.Runtime.Clock;
            var end = clock.SecondsSinceStart + seconds;
            // Both lambdas capture the same variable end. Started at second 10 with 25 to go, end
            // is 35, so at second 20 the timer reads 15; the second lambda moves end to the
            // present, and the next reading is 0 or just below. Nothing here stops the value from
            // falling below zero.
            _timers.Create().Setup(
                AddThing(picture, place),
                new(0, 2.1f, 0),
                () => end - clock.SecondsSinceStart,
                null,
                () => end = clock.SecondsSinceStart,
                null);
        }

        /// <summary>
        /// The picture's key also serves as the object's name. The object is returned because
        /// timers and arrows need it as their target.
        /// </summary>
        private SceneObject AddThing(string picture, Vector3 place)
        {
            var thing = Object.Scene.Add(picture, place);
            thing.Add(new SpriteRenderer { Picture = Object.Runtime.Pictures.Find(picture), SortingLayer = 1 });
            return thing;
        }
    }
}
