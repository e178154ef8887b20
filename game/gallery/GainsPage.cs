/*
 * Gives the player items from buttons, with the currency and feedback overlays loaded on top.
 * Givers registers the place of each button under a ContextID and passes that ID along with the
 * items it adds to the ItemManager. The overlays are loaded when the component is injected and
 * unloaded when it is destroyed.
 */
namespace Amberlea.Gallery;

/// <summary>The player's money, and gains that fly to it. Each button gives something from its own place.</summary>
[Scene(KEY + "/Gains")]
public sealed class GainsPage() : GalleryPage("Gains")
{
    public override void Bind(Bindings bindings) => SampleGame.Bind(bindings);

    protected override void Fill(Canvas canvas)
    {
        var bag = canvas.AddImage("Bag", "ui-round", Layout.BottomRight(0, 0).Moved(-40, 40));
        bag.AddImage("Icon", "icon-basket", Layout.Centre(0, 0).Moved(0, 4));
        // The ID is the name of the enum member, so it follows when the member is renamed.
        bag.Object.Add(new ViewContextProvider { ContextID = new(nameof(InventoryCategoryType.Item)) });

        var shelf = canvas.AddPanel("Shelf", Layout.Centre(1500, 120).Moved(0, -160));
        shelf.Add(new LineLayout { Spacing = 36, Align = new(0.5f) });
        shelf.Add(new Givers());
        AddWayBack(canvas, KEY, Layout.BottomLeft(0, 0).Moved(40, 40));
    }

    private sealed class Givers : Component
    {
        private readonly List<SceneHandle> _overlays = [];
        private ItemManager _itemManager = null!;
        private ViewContextListController _spots = null!;

        [Inject]
        public void Init(ItemManager itemManager, ViewContextListController spots, Container container, Scenes scenes)
        {
            (_itemManager, _spots) = (itemManager, spots);
            // Loaded with the container of this page, so that the overlays work with the same game
            // objects. The handles are kept for unloading.
            _overlays.Add(scenes.Load("CurrencyHUD", container));
            _overlays.Add(scenes.Load("ItemFeedbackHUD", container));
        }

        /// <summary>
        /// AddGiver uses the injected fields at once, so Init must have run before this.
        /// </summary>
        protected override void OnCreated()
        {
            AddGiver("Nectar", "ITEM_NECTAR:25");
            AddGiver("Amber", "ITEM_HC:5");
            AddGiver("Star dust", "ITEM_XP:40");
            AddGiver("A basket", "ITEM_101:3", "ITEM_001:1", "ITEM_NECTAR:8");
            AddGiver("A seedling", "FLOWER_004:1");
        }

        /// <summary>
        /// Leaving a page destroys only the roots of its own scene. The overlays are scenes of
        /// their own and have to be unloaded here.
        /// </summary>
        protected override void OnDestroyed()
        {
            foreach (var overlay in _overlays.Where(o => o.IsLoaded))
                Object.Runtime.Scenes.Unload(overlay).Forget();
        }

        private void AddGiver(string name, params string[] items)
        {
            var button = Object.AddButton(name, name, ButtonStyle.Secondary, Layout.Centre(260, 100));
            var spot = new ContextID(name);
            // The position is read whenever it is asked for, not now, so it stays right after the
            // layout has moved the button. The name is also the ID of the spot, so two buttons
            // must not share one.
            _spots.Register(spot, button.Object, () => new(button.Transform.Position, false));
            button.OnClicked += () => _itemManager.AddItems(new ReadOnlyItemCollection([.. items.Select(ItemAmount.Parse)]), spot);
            if (name == "A basket")
                GiveOnceAsync(button).Forget();
        }

        /// <summary>So that the page shows something by itself.</summary>
        private async Task GiveOnceAsync(Button button)
        {
            await Seconds(1);
            // The object's name is the name given to AddGiver, so this ID matches the spot
            // registered there.
            _itemManager.AddItems(
                new ReadOnlyItemCollection([ItemAmount.Parse("ITEM_101:3"), ItemAmount.Parse("ITEM_NECTAR:8"),
                    ItemAmount.Parse("FLOWER_004:1")]), new ContextID(button.Object.Name));
            _itemManager.AddAmount(CurrencyType.XP, 140, null);
        }
    }
}
