/*
 * Carries a sample from its start to its end. A subclass names the player's items and opens a
 * screen in OpenAsync; the Opener waits for the game, adds the items, calls OpenAsync and watches
 * the controller it returns until the screen has closed.
 */
using Quillon.Keystrand.Localisation;

namespace Amberlea.Gallery;

/// <summary>Opens a screen over the meadow for a player with some things, and goes back to its list when it closes.</summary>
public abstract class ScreenSample(params IReadOnlyList<string> items) : GalleryPage("")
{
    public override void Bind(Bindings bindings) => SampleGame.Bind(bindings);

    protected override void Fill(Canvas canvas) => canvas.Object.Add(new Opener(this, items));

    /// <returns>Whose screen it is.</returns>
    protected abstract Task<SceneController> OpenAsync(Container game);

    private sealed class Opener(ScreenSample sample, IReadOnlyList<string> items) : Component
    {
        [Inject] private readonly Inventory _inventory = null!;
        [Inject] private readonly ILocalisationProvider _texts = null!;
        [Inject] private readonly SampleGame.Table _table = null!;

        protected override void OnStart() => ShowAsync().Forget();

        private async Task ShowAsync()
        {
            await Await(_inventory.InitialisationAwaiter);
            // The table must be loaded too, because screens open over it.
            await Until(() => _texts.IsGameLocalisationsReady && _table.IsLoaded);
            foreach (var item in items.Select(ItemAmount.Parse))
                _inventory.AddAmount(item);
            var screen = await sample.OpenAsync(Object.Scene.Container);
            // OpenAsync must return a controller that is already loading or loaded; otherwise this
            // wait ends at once and the page goes straight back.
            await Until(() => !screen.IsLoadingOrLoaded);
            // Cuts the name at its last slash, so the Full sample of the shop returns to
            // ShopPage.LIST. A name without a slash would make the range throw.
            Object.GoTo(Object.Scene.Name[..Object.Scene.Name.LastIndexOf('/')]);
        }
    }
}
