using Gatewise.Interfaces;

namespace Gatewise.ServerData;

/// <summary>Asks the player to agree to the privacy policy. The answer is kept with the account.</summary>
public sealed class GDPRConsentManager(IAccountGDPRProvider accounts)
{
    public event Action? OnGDPRConsentRequired;

    public event Action? OnGDPRConsentNewlyGiven;

    public bool IsConsentGiven() => accounts.GetGDPRConsent();

    /// <returns>Whether the player has agreed; if not, she is asked.</returns>
    public bool GetConsent()
    {
        if (IsConsentGiven())
            return true;

        OnGDPRConsentRequired?.Invoke();
        return false;
    }

    public void GiveConsent(bool consent)
    {
        accounts.SetGDPRConsent(consent);
        if (consent)
            OnGDPRConsentNewlyGiven?.Invoke();
    }
}
