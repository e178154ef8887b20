using Engine;

namespace Quillon.Keystrand.Localisation;

/// <summary>Adds widgets whose texts stand in the tables, and which follow the player's language.</summary>
public static class LocalisedBuilding
{
    /// <param name="key">Empty for a text that only code sets.</param>
    public static LocalisedText AddText(this IPlaced parent, string name, string key, TextStyle style, Layout? layout = null) =>
        parent.AddLabel(name, "", style, layout).Localise(key);

    /// <summary>Adds a button with the text of a key on it.</summary>
    public static Button AddTextButton(this IPlaced parent, string name, string key, ButtonStyle style, Layout layout) =>
        parent.AddTextButton<Button>(name, key, style, layout);

    /// <inheritdoc cref="AddTextButton"/>
    public static TButton AddTextButton<TButton>(this IPlaced parent, string name, string key, ButtonStyle style, Layout layout)
        where TButton : Button, new()
    {
        var button = parent.AddButton<TButton>(name, key, style, layout);
        button.Label!.Localise(key);
        return button;
    }

    private static LocalisedText Localise(this Label label, string key) =>
        label.Object.Add(new LocalisedText { Key = key, IsDynamic = key.Length == 0, DetectLanguageChanges = true });
}
