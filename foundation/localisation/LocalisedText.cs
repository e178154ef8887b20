using System.Globalization;
using Engine;
using Quillon.Keystrand.Log;

namespace Quillon.Keystrand.Localisation;

/// <summary>Shows the text of a key in the label beside it, or a finished text.</summary>
public sealed class LocalisedText : Component
{
    private ILocalisationProvider? _localisationProvider;
    private bool _disableLocalisation;
    private object?[]? _args;
    private Label? _label;

    public string Key { get; set; } = "";

    /// <summary>Code fills the label: nothing is written at the start.</summary>
    public bool IsDynamic { get; init; }

    public bool ShouldStripNewlines { get; init; }

    /// <summary>Writes the text anew when the player switches the language.</summary>
    public bool DetectLanguageChanges { get; init; }

    /// <summary>The label that shows the text; nothing if the object has none.</summary>
    public Label? Label => _label ??= Object.Get<Label>();

    [Inject]
    public void SetupManagers(ILocalisationProvider localisationProvider)
    {
        _localisationProvider = localisationProvider;
        if (DetectLanguageChanges)
            Observe(
                h => localisationProvider.OnLanguageChanged += h,
                h => localisationProvider.OnLanguageChanged -= h,
                HandleOnLanguageChanged);
    }

    /// <summary>Shows the text of a key. Without arguments too it is a format: braces in it stand double.</summary>
    public void SetKeyAndUpdate(string key, params object?[] args)
    {
        _disableLocalisation = false;
        Key = key;
        _args = args;
        LocalizeLabel();
    }

    /// <summary>Shows a finished text until the next key.</summary>
    public void SetTextExplicit(string message)
    {
        _disableLocalisation = true;
        Show(message);
    }

    public void UpdateLabel() => LocalizeLabel();

    public void HandleOnLanguageChanged(LanguageId language) => LocalizeLabel();

    public void HandleLocalizedStringsLoaded() => LocalizeLabel();

    /// <summary>Shows the text of the first key with the others in it, each by its own text where it is a key.</summary>
    public void FormatLabel(params string[] vs)
    {
        if (_localisationProvider is not { } provider)
            return;

        Key = vs[0];
        var texts = vs[1..].Select(v => provider.DoesKeyExist(v) ? provider.GetString(v) : v);
        Show(string.Format(CultureInfo.CurrentCulture, provider.GetString(Key), [.. texts]));
    }

    public void SetColour(Color colour)
    {
        if (Label is { } label)
            label.Color = colour;
    }

    public Color GetColour() => Label?.Color ?? Color.Black;

    public string GetCurrentText() => Label?.Text ?? "";

    public bool DoesKeyExist(string key) => _localisationProvider?.DoesKeyExist(key) ?? false;

    protected override void OnStart()
    {
        if (IsDynamic || _disableLocalisation)
            return;

        if (Key.Length == 0)
            Key = GetCurrentText();
        LocalizeLabel();
    }

    private void LocalizeLabel()
    {
        if (_disableLocalisation || _localisationProvider is null)
            return;

        var text = _localisationProvider.GetString(Key);
        try
        {
            if (_args is not null)
                text = string.Format(CultureInfo.CurrentCulture, text, _args);
        }
        catch (FormatException)
        {
            CLog.LogWarning("Localised string format exception for :" + Key);
            throw;
        }

        Show(ShouldStripNewlines ? text.Replace("\n", "", StringComparison.Ordinal) : text);
    }

    private void Show(string text)
    {
        if (Label is { } label)
            label.Text = text;
    }
}
