namespace Amberlea.Dialogs;

/// <summary>A button of a dialog, by the keys of its text and its picture.</summary>
public sealed record ButtonInfo(string LabelKey, string? SpriteReference = null, bool ButtonInteractable = true);
