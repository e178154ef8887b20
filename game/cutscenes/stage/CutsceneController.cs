/*
 * Keeps the pictures, figures and colours of one cutscene and runs its tap-to-continue button, its
 * colour cover and its dimming. Registering only notes a name; LoadPendingProps loads what has
 * been noted and moves it into the caches, and the GetCached methods throw for anything that isn't
 * there yet. The caches own the loaded handles until CleanUp disposes them when the component is
 * destroyed. Taps arrive in OnContinueClicked, which changes the button's state, and TapToContinue
 * waits for that state.
 */
namespace Amberlea.Cutscenes;

/// <summary>A figure that was loaded for the stage, and what it wears.</summary>
public readonly record struct SkeletonAssetData(SkeletonData SkeletonDataAsset, string? SkinName);

/// <summary>
/// Holds what a cutscene shows. A script registers its pictures, figures and colours and has them loaded together before it
/// uses them; with the scene they are given back. Also waits for the player's tap and covers the stage with a colour.
/// </summary>
public sealed class CutsceneController : Component
{
    private const float DIMMING_DURATION = 0.4f;

    [Inject] private readonly DialogueRunner _dialogueRunner = null!;
    [Inject] private readonly AssetLoader _assetLoader = null!;
    [Inject] private readonly DialogueController _dialogueController = null!;
    [Inject] private readonly AudioController _audioController = null!;

    /// <summary>
    /// Names noted but not yet being loaded; LoadPendingProps empties it.
    /// </summary>
    private readonly List<string> _pendingSpriteProps = [];
    /// <summary>
    /// Owns its handles: an entry must be disposed before it is dropped.
    /// </summary>
    private readonly Dictionary<string, AssetHandle<Picture>> _cachedSpriteProps = new(StringComparer.Ordinal);
    private readonly Dictionary<string, (string FileName, string? SkinName)> _pendingSkeletonAssets = new(StringComparer.Ordinal);
    private readonly Dictionary<string, (AssetHandle<SkeletonData> Handle, string? SkinName)> _cachedSkeletonAssets = new(
        StringComparer.Ordinal);
    private readonly Dictionary<string, Color> _cachedColours = new(StringComparer.Ordinal);

    /// <summary>Lies over the whole stage, and over all who speak.</summary>
    public required CutscenePropView FullOverlayImage { get; init; }

    public required CutsceneContinueButton ContinueButton { get; init; }

    /// <summary>Dims the screen below a cutscene that plays over it.</summary>
    public required Image CutsceneAsOverlayImage { get; init; }

    /// <summary>
    /// Setting this alone changes nothing on screen; UpdateCutsceneAsOverlayImage must be called
    /// afterwards.
    /// </summary>
    public bool DisplayCutsceneAsOverlay { get; set; }

    /// <summary>
    /// The check covers only names still waiting to be loaded.
    /// </summary>
    [ScriptCommand("RegisterProp")]
    public void RegisterProp(string spriteID)
    {
        if (_pendingSpriteProps.Contains(spriteID))
            throw new ArgumentException($"The picture {spriteID} is registered already.", nameof(spriteID));

        _pendingSpriteProps.Add(spriteID);
    }

    /// <summary>
    /// The script uses skeletonAssetID from then on, while filename is what gets loaded, so one
    /// file can be registered under two ids with different skins. An id that is still pending makes
    /// Add throw.
    /// </summary>
    [ScriptCommand("RegisterSkeletonProp")]
    public void RegisterSkeletonProp(string skeletonAssetID, string filename, string? skinName = null) =>
        _pendingSkeletonAssets.Add(skeletonAssetID, (filename, skinName));

    [ScriptCommand("RegisterColour")]
    public void RegisterColour(string colorID, float r, float g, float b, float a) => RegisterColour(colorID, new(r, g, b, a));

    /// <summary>
    /// Unlike pictures and figures, a colour may be registered again: the last one wins, even over
    /// a preset such as "Red".
    /// </summary>
    public void RegisterColour(string colorID, Color colour)
    {
        if (_cachedColours.ContainsKey(colorID))
            Log.Info($"AddColor: Color '{colorID}' already exists in lookup dictionary. Replacing with new value");
        _cachedColours[colorID] = colour;
    }

    /// <summary>Loads all that was registered, at the same time.</summary>
    [ScriptCommand("LoadPendingProps")]
    public Task LoadPendingProps()
    {
        var loads = new List<Task>(_pendingSpriteProps.Count + _pendingSkeletonAssets.Count);
        // Select runs only when AddRange walks through it, and that is what starts the loads.
        // Clearing the list before this would load nothing; clearing it after lets a later call
        // load only what was registered since.
        loads.AddRange(_pendingSpriteProps.Select(LoadSpriteAsync));
        _pendingSpriteProps.Clear();
        loads.AddRange(
            _pendingSkeletonAssets.Select(pending => LoadSkeletonAsync(pending.Key, pending.Value.FileName, pending.Value.SkinName)));
        _pendingSkeletonAssets.Clear();
        return Object.Runtime.Waits.All([.. loads]);
    }

    [ScriptCommand("TapToContinue")]
    public Routine TapToContinue()
    {
        return StartRoutine(Steps());

        // Shows the button, waits until OnContinueClicked has set it to Tapped, leaves that state
        // standing for one more frame and then refuses taps again.
        IEnumerator<Wait> Steps()
        {
            SetContinueButtonState(CutsceneContinueButton.ButtonState.TappableAndVisible);
            yield return Wait.Until(() => ContinueButton.ButtonCurrentState == CutsceneContinueButton.ButtonState.Tapped);
            yield return Wait.Frame;
            SetContinueButtonState(CutsceneContinueButton.ButtonState.NotTappable);
        }
    }

    /// <summary>
    /// The colour's alpha counts too: "Black" hides the stage, and "Clear" uncovers it again.
    /// </summary>
    [ScriptCommand("FadeOverlayToColour")]
    public Routine FadeOverlayToColour(string colourID, float duration = 1, bool waitForCompletion = true) =>
        FullOverlayImage.ColorProp(GetCachedColorWithID(colourID), duration, Ease.InSine, waitForCompletion);

    /// <summary>
    /// Throws if the picture was never registered, is not loaded yet, or its load gave no handle.
    /// </summary>
    public Picture GetCachedSpriteWithID(string spriteID) => _cachedSpriteProps.TryGetValue(spriteID, out var handle)
        ? handle.Result!
        : throw new InvalidOperationException(
            $"Sprite Asset {spriteID} could not be loaded. Have you called RegisterProp, and have you made it addressable? ");

    public SkeletonAssetData GetCachedSkeletonAssetInfoWithID(string skeletonAssetID) =>
        _cachedSkeletonAssets.TryGetValue(skeletonAssetID, out var asset)
        ? new(asset.Handle.Result!, asset.SkinName)
        : throw new InvalidOperationException(
            $"Skeleton Asset {skeletonAssetID} could not be loaded. Have you called RegisterSkeletonProp, and have you made it addressable? ");

    public Color GetCachedColorWithID(string colorID) => _cachedColours.TryGetValue(colorID, out var colour)
        ? colour
        : throw new InvalidOperationException("GetCachedColorWithID: Color ID doesn't exists: " + colorID);

    public void SetContinueButtonState(CutsceneContinueButton.ButtonState state) => ContinueButton.SetContinueButtonState(state);

    public void OnContinueClicked()
    {
        // Taps count only while a tap is being asked for; otherwise there is neither sound nor
        // advance.
        if (ContinueButton.ButtonCurrentState == CutsceneContinueButton.ButtonState.NotTappable)
            return;

        // This state ends the wait in TapToContinue; the call to the DialogueController below
        // moves on the lines shown.
        SetContinueButtonState(CutsceneContinueButton.ButtonState.Tapped);
        _audioController.FireAndForget("event:/SFX/BasicUI/Button_Generic_Small");
        _dialogueController.UserRequestedViewAdvancement();
    }

    public void UpdateCutsceneAsOverlayImage() => CutsceneAsOverlayImage.Object.Active = DisplayCutsceneAsOverlay;

    /// <summary>From now on the stage hides the screen below, which is in its full light again when the stage goes.</summary>
    public void LightScreenBelow()
    {
        // Stops a fade that may still run on the image, so that two don't work on its alpha at
        // once. The image only turns transparent; its object stays active.
        Tweens.Kill(CutsceneAsOverlayImage);
        CutsceneAsOverlayImage.FadeTo(0, DIMMING_DURATION);
    }

    /// <summary>Gives back all that was loaded.</summary>
    public void CleanUp()
    {
        _pendingSpriteProps.Clear();
        // The handles are reached only through this dictionary, so they must be disposed before it
        // is cleared.
        foreach (var handle in _cachedSpriteProps.Values)
            handle.Dispose();
        _cachedSpriteProps.Clear();
        _pendingSkeletonAssets.Clear();
        foreach (var (handle, _) in _cachedSkeletonAssets.Values)
            handle.Dispose();
        _cachedSkeletonAssets.Clear();
        // The presets go as well, and only OnCreated registers them, so after this even "Black" is
        // unknown.
        _cachedColours.Clear();
    }

    protected override void OnCreated()
    {
        _dialogueRunner.AddCommands(this);
        Observe(h => ContinueButton.OnClicked += h, h => ContinueButton.OnClicked -= h, OnContinueClicked);
        // Until a script calls TapToContinue or another caller changes the state, taps are
        // ignored.
        SetContinueButtonState(CutsceneContinueButton.ButtonState.NotTappable);
        // These six names can be used in scripts without RegisterColour.
        RegisterColour("Black", Color.Black);
        RegisterColour("White", Color.White);
        RegisterColour("Clear", Color.Clear);
        RegisterColour("Red", new(1, 0, 0, 1));
        RegisterColour("Blue", new(0, 0, 1, 1));
        RegisterColour("Green", new(0, 1, 0, 1));
        // Only noted here; it is loaded with the first LoadPendingProps.
        RegisterProp("PlaceholderSprite");
    }

    protected override void OnDestroyed() => CleanUp();

    private async Task LoadSpriteAsync(string spriteID)
    {
        // Destroyed is passed along so the load can be given up when this component goes. Without
        // a handle nothing is cached and nothing is thrown here; the gap shows when
        // GetCachedSpriteWithID is asked for the picture.
        if (await _assetLoader.LoadSpriteAsync(spriteID, Destroyed) is { } handle)
            _cachedSpriteProps.Add(spriteID, handle);
    }

    private async Task LoadSkeletonAsync(string skeletonAssetID, string fileName, string? skinName)
    {
        // Handled like a picture, with the skin's name kept beside the handle because it isn't
        // part of the loaded data.
        if (await _assetLoader.LoadAssetAsync<SkeletonData>(fileName, Destroyed) is { } handle)
            _cachedSkeletonAssets.Add(skeletonAssetID, (handle, skinName));
    }
}
