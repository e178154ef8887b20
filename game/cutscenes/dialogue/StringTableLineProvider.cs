using Engine;
using Quillon.Keystrand.Localisation;

namespace Localisation;

/// <summary>Takes the lines of scripts from the game's texts.</summary>
public sealed class StringTableLineProvider : LineProvider
{
    private ILocalisationProvider _localisationProvider = null!;

    public override string LocaleCode => _localisationProvider.LanguageCode;

    [Inject]
    public void Init(ILocalisationProvider localisationProvider) => _localisationProvider = localisationProvider;

    public override LocalisedLine GetLocalizedLine(DialogueSpeech line) => new(line.LineID, _localisationProvider.GetString(line.Key));
}
