/*
 * Opens guide cards and a short tooltip as scenes over the page, and fills a shelf with plants.
 * Fill builds the cards and adds Opener, which makes the buttons and gets the plant factory by
 * injection. The open scene is held in one field, so only one card is open at a time.
 */
namespace Amberlea.Gallery;

/// <summary>Cards that explain things. Each button opens the guide for one of them; a tap on the shelf explains it in short.</summary>
[Scene(KEY + "/Guide")]
public sealed class GuidePage() : GalleryPage("Guide")
{
    public override void Bind(Bindings bindings)
    {
        SampleGame.Bind(bindings);
        // The path is made of object names, and a card's object is named after its caption.
        // Changing the caption in Fill without changing it here breaks the lookup.
        bindings.Factory<ItemToolTip.Factory>().From(
            bindings.Container.Scene.At("Canvas/Paper/Inside/Before planting/Inside")!, ItemToolTip.Build);
    }

    protected override void Fill(SceneObject paper)
    {
        var guides = AddCard(paper, "What is it, and how do I get it?", 0, 0, 0.3f, 1);
        guides.Add(new LineLayout { IsColumn = true, Spacing = 18, Align = new(0.5f) });
        AddCard(paper, "Before planting", 0.3f, 0, 1, 1).Add(new LineLayout { Spacing = 14, Align = new(0.5f) });
        paper.Add(new Opener(guides));
    }

    private sealed class Opener(SceneObject guides) : Component
    {
        private Inventory _inventory = null!;
        /// <summary>
        /// Set from the start of loading until closing begins, null otherwise.
        /// </summary>
        private SceneHandle? _card;

        [Inject]
        public void Init(Inventory inventory, ItemToolTip.Factory plants)
        {
            _inventory = inventory;
            ShowPlantsAsync(plants).Forget();
        }

        protected override void OnCreated()
        {
            foreach (var (name, item) in new[] { ("Made", "ITEM_301"), ("Grown", "ITEM_101"), ("Merged", "ITEM_002"),
                ("A flower", "FLOWER_004") })
                guides.AddButton(name, name, ButtonStyle.Secondary, Layout.Centre(300, 96)).OnClicked += () =>
                    OpenGuideAsync(item).Forget();
            var tip = guides.AddButton("In short", "In short", ButtonStyle.Secondary, Layout.Centre(300, 96));
            // The position is read at the tap, when the layout has placed the button.
            tip.OnClicked += () => OpenAsync<Tooltip>(
                "TooltipScene", card => card.Setup("ITEM_101_NAME", "ITEM_101_USEDESCRIPTION", tip.Transform.Position, null)).Forget();
        }

        private async Task ShowPlantsAsync(ItemToolTip.Factory plants)
        {
            // The plants are created only once the inventory is initialised.
            await Await(_inventory.InitialisationAwaiter);
            foreach (var item in new[] { "FLOWER_004", "FLOWER_101", "DECORATION_014" })
                plants.Create(new ID(item));
        }

        private Task OpenGuideAsync(string item) => OpenAsync<GuideTooltip>("GuideToolTipScene", card => card.Setup(new ID(item)));

        private async Task OpenAsync<TCard>(string scene, Action<TCard> setup)
            where TCard : Card
        {
            // The field is set before the first await below, so a second tap while a card is still
            // loading ends here.
            if (_card is not null)
                return;

            _card = Object.Runtime.Scenes.Load(scene, Object.Scene.Container);
            // The card can be found in its scene only after loading, and it is set up after that.
            await Await(_card.Loaded);
            var card = _card.Scene.Find<TCard>()!;
            card.OnCloseRequested += () => CloseAsync(card).Forget();
            setup(card);
        }

        private async Task CloseAsync(Card card)
        {
            if (_card is not { } open)
                return;

            // Cleared before the animation, so a second request to close does nothing and another
            // card may open while this one leaves. The local keeps the handle for unloading.
            _card = null;
            await card.AnimateOutAsync();
            await Object.Runtime.Scenes.Unload(open);
        }
    }
}
