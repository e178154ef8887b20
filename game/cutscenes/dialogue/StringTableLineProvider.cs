/*
 * Looks up the text for a speech's key with the localisation provider on each call, and pairs it
 * with the line's ID.
 */
using Quillon.Keystrand.Localisation;

namespace Amberlea.Cutscenes;

/// <summary>Takes the lines of scripts from the game's texts.</summary>
public sealed class StringTableLineProvider : LineProvider
{
    [Inject] private readonly ILocalisationProvider _localisationProvider = null!;

    public override string LocaleCode => _localisationProvider.LanguageCode;

    public override LocalisedLine GetLocalizedLine(DialogueSpeech line) => new(line.LineID, _localisationProvider.GetString(line.Key));
}
