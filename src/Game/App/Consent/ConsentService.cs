using Nimbrel.LocalizationSystem;
using Nimbrel.PopupNotify;

namespace Vantoria.Services;

public enum ConsentStatus { Unknown, Required, NotRequired, Obtained }

/// <summary>What went wrong between the game and the service that asks for consent.</summary>
public sealed record FormError(string Message);

/// <summary>A consent form that is loaded, for one show.</summary>
public interface IConsentForm
{
    /// <param name="dismissed">Hears when the player has closed it, or why it could not be shown.</param>
    void Show(Action<FormError?> dismissed);
}

/// <summary>Knows whether the law asks for the player's consent to ads, has the form, and keeps the answer.</summary>
public interface IConsentService
{
    ConsentStatus Status { get; }
    bool IsFormAvailable { get; }

    /// <param name="updated">Hears why it failed, or of no error.</param>
    void Update(Action<FormError?> updated);

    void LoadForm(Action<IConsentForm?, FormError?> loaded);

    /// <summary>Forgets the answer.</summary>
    void Reset();
}

/// <summary>What is asked, from "Settings/Privacy".</summary>
public sealed class PrivacySetting
{
    public bool requiresConsent;
    public bool asksForTracking;
    public string termsOfServiceAddress = "";
    public string privacyPolicyAddress = "";

    public static PrivacySetting Current => Resources.Load<PrivacySetting>("Settings/Privacy") ?? new PrivacySetting();
}

/// <summary>Stands where the service would be: asks in the game's own popup when the settings say so, and keeps the answer on this machine.</summary>
public sealed class LocalConsent : IConsentService
{
    private const string Key = "consent";

    public ConsentStatus Status => !PrivacySetting.Current.requiresConsent ? ConsentStatus.NotRequired
        : Preferences.Has(Key) ? ConsentStatus.Obtained : ConsentStatus.Required;

    public bool IsFormAvailable => PrivacySetting.Current.requiresConsent;

    public void Update(Action<FormError?> updated) => updated(null);

    public void LoadForm(Action<IConsentForm?, FormError?> loaded) => loaded(new Form(), null);

    public void Reset()
    {
        Preferences.Delete(Key);
        Preferences.Flush();
    }

    /// <summary>A plain question.</summary>
    public sealed class Form : IConsentForm
    {
        public void Show(Action<FormError?> dismissed) => Question.Ask("may ads know you", agrees =>
        {
            Preferences.Set(Key, agrees ? "personal" : "none");
            Preferences.Flush();
            dismissed(null);
        });
    }
}

/// <summary>A question that has to be answered before the game goes on.</summary>
internal static class Question
{
    public static void Ask(string key, Action<bool> answered) =>
        PopupYesNo.Default.Show_L(key, () => answered(true), TextGroup.UI, () => answered(false));
}
