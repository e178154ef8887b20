/*
 * Fits labels and a logo to the player's language and opens links from a label. LocalisedFont
 * waits until the core texts are ready, then sets the label's style sheet and font, while
 * LocalisedImage asks the provider for a picture when it starts. LocalisedTextHyperlinkHandler
 * turns the link under a released pointer into a configured address and has the device open it.
 */
using Engine;
using Quillon.Keystrand.Configuration;
using Quillon.Keystrand.Log;

namespace Quillon.Keystrand.Localisation;

/// <summary>Gives the label beside it the font and the markup of the player's language, once.</summary>
public sealed class LocalisedFont : Component
{
    [Inject] private readonly ILocalisationProvider _localisationProvider = null!;

    /// <summary>
    /// Set at the first success, so the ready event that a language switch raises again changes
    /// nothing.
    /// </summary>
    private bool _isDone;

    [Inject]
    public void Initialize()
    {
        // If the texts are ready by now, OnStart does the work and no event is needed.
        if (!_localisationProvider.IsCoreLocalisationReady)
            Observe(
                h => _localisationProvider.OnCoreLocalisationReady += h,
                h => _localisationProvider.OnCoreLocalisationReady -= h,
                UpdateLanguage);
    }

    public void UpdateLanguage()
    {
        // Leaving before _isDone is set lets a later call, from OnStart or the ready event, try
        // again.
        if (_isDone || !_localisationProvider.IsCoreLocalisationReady || Object.Get<Label>() is not { } label)
            return;

        _isDone = true;
        label.Sheet = _localisationProvider.TextStyleSheet;
        if (_localisationProvider.GetFontForLanguage(_localisationProvider.Language, Object.Runtime.Fonts[label.Style.Font]) is { } font)
            label.Style = label.Style with { Font = font.Key };
    }

    protected override void OnStart() => UpdateLanguage();
}

/// <summary>Shows the maker's logo as the player's language has it.</summary>
public sealed class LocalisedImage : Component
{
    private const string LOGO = "Reedlight-Logo";

    [Inject] private readonly ILocalisationProvider _localisationProvider = null!;

    protected override void OnStart() => ShowAsync().Forget();

    private async Task ShowAsync()
    {
        var picture = await Await(
            _localisationProvider.GetObjectForLanguageAsync<Picture>(_localisationProvider.Language, LOGO, Destroyed));
        if (picture is not null && Object.Get<Image>() is { } image)
            image.Picture = picture;
    }
}

/// <summary>Opens the legal texts that are links in a label.</summary>
public sealed class LocalisedTextHyperlinkHandler : Component
{
    [Inject] private readonly FoundationConfiguration _foundationConfiguration = null!;

    protected override void OnPointerDown(Pointer pointer)
    {
        // Whoever takes the press hears the release.
    }

    protected override void OnPointerUp(Pointer pointer)
    {
        if (Object.FindAbove<LocalisedText>()?.Label is not { } label)
            return;

        // A release beside the links gives "none", which matches no case and opens nothing. An
        // address left empty in the configuration is logged but not opened either.
        var id = label.LinkAt(pointer.Position) ?? "none";
        var address = id switch
        {
            "privacy" => _foundationConfiguration.PrivacyPolicyURL,
            "terms" => _foundationConfiguration.TermsOfService,
            "personalInfo" => _foundationConfiguration.DoNotSellOrSharePersonalInfoURL,
            _ => "none",
        };
        CLog.Log($"URL clicked: linkInfo.id:{id},url:{address}");
        if (address is not ("" or "none"))
            Object.Runtime.Device.OpenAddress(address);
    }
}
