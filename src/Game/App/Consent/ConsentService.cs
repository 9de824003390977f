using Nimbrel.LocalizationSystem;
using Nimbrel.PopupNotify;

namespace Vantoria.Services;

public enum ConsentStatus { Unknown, Required, NotRequired, Obtained }

public sealed record FormError(string Message);

/// <summary>A loaded consent form. It can be shown only once.</summary>
public interface IConsentForm
{
    /// <param name="dismissed">Called when the form is closed, or with an error if it cannot be shown.</param>
    void Show(Action<FormError?> dismissed);
}

/// <summary>Determines whether the law requires the player's consent to ads, provides the form and stores the decision.</summary>
public interface IConsentService
{
    ConsentStatus Status { get; }
    bool IsFormAvailable { get; }

    /// <summary>Updates <see cref="Status"/> and <see cref="IsFormAvailable"/>.</summary>
    /// <param name="updated">Called when the update is complete, with an error if it failed.</param>
    void Update(Action<FormError?> updated);

    void LoadForm(Action<IConsentForm?, FormError?> loaded);

    /// <summary>Deletes the player's stored decision.</summary>
    void Reset();
}

/// <summary>Privacy settings, loaded from the resource "Settings/Privacy".</summary>
public sealed class PrivacySetting
{
    public bool requiresConsent;
    public string termsOfServiceAddress = "";
    public string privacyPolicyAddress = "";

    public static PrivacySetting Current => Resources.Load<PrivacySetting>("Settings/Privacy") ?? new PrivacySetting();
}

/// <summary>Stand-in for an online consent service. Stores the decision on this device.</summary>
public sealed class LocalConsent : IConsentService
{
    private const string Key = "consent";

    public ConsentStatus Status => !PrivacySetting.Current.requiresConsent ? ConsentStatus.NotRequired
        : Preferences.Has(Key) ? ConsentStatus.Obtained : ConsentStatus.Required;

    /// <summary>Always true, so that players can change their decision in the settings even where the law does not require a question.</summary>
    public bool IsFormAvailable => true;

    public void Update(Action<FormError?> updated) => updated(null);

    public void LoadForm(Action<IConsentForm?, FormError?> loaded) => loaded(new Form(), null);

    public void Reset()
    {
        Preferences.Delete(Key);
        Preferences.Flush();
    }

    /// <summary>A consent form with a single yes/no question.</summary>
    public sealed class Form : IConsentForm
    {
        public void Show(Action<FormError?> dismissed) => Question.Ask("may ads know you", isAllowed =>
        {
            Preferences.Set(Key, isAllowed ? "personal" : "none");
            Preferences.Flush();
            dismissed(null);
        });
    }
}

/// <summary>A yes/no question that the player must answer before the game continues.</summary>
internal static class Question
{
    public static void Ask(string key, Action<bool> answered) =>
        PopupYesNo.Default.Show_L(key, () => answered(true), TextGroup.UI, () => answered(false));
}
