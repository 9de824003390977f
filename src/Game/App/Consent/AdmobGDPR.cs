using System.Collections;

namespace Vantoria.Services;

public readonly record struct CheckConsentInfoUpdatedResult(FormError? error, bool updated);

public readonly record struct LoadConsentFormResult(FormError? error, IConsentForm? form);

public readonly record struct ShowConsentFormResult(FormError? error, IConsentForm form);

/// <summary>Asks for the player's consent to personalised ads where the law requires it.</summary>
public static class AdmobGDPR
{
    /// <summary>Seconds after which an unresponsive consent service is skipped. The player has unlimited time to decide.</summary>
    private const float ServiceTimeoutSeconds = 5f;

    private static IConsentForm? consentFormCachedForRevoke;

    static AdmobGDPR() => Statics.OnReset(() => (Service, consentFormCachedForRevoke) = (new LocalConsent(), null));

    public static IConsentService Service { get; set; } = new LocalConsent();

    public static WaitToken<CheckConsentInfoUpdatedResult> CheckConsentInfoUpdated()
    {
        var token = new WaitToken<CheckConsentInfoUpdatedResult>();
        Service.Update(error =>
        {
            if (error is not null) Log.Error("Check consent info updated error: " + error.Message);
            SetResultOnce(token, new(error, error is null));
        });
        return token;
    }

    /// <summary>Loads the consent form. The result has no form if there is none or if loading fails.</summary>
    public static WaitToken<LoadConsentFormResult> LoadConsentForm()
    {
        if (!Service.IsFormAvailable)
        {
            Log.Error("Cannot load consent form because not available");
            return WaitToken<LoadConsentFormResult>.CreateHasResulted(default);
        }
        var token = new WaitToken<LoadConsentFormResult>();
        Service.LoadForm((form, error) =>
        {
            if (error is not null) Log.Error("Load Consent Form Error: " + error.Message);
            SetResultOnce(token, new(error, error is null ? form : null));
        });
        return token;
    }

    public static WaitToken<ShowConsentFormResult> ShowConsentForm(IConsentForm form)
    {
        var token = new WaitToken<ShowConsentFormResult>();
        form.Show(error =>
        {
            if (error is not null) Log.Error("Show consent form error: " + error.Message);
            SetResultOnce(token, new(error, form));
        });
        return token;
    }

    /// <summary>Shows the consent form if the law requires it and the player has not decided yet.</summary>
    public static WaitToken CheckAndAskConsent()
    {
        var token = new WaitToken();
        NimbrelRx.RunRoutine(Ask());
        return token;

        IEnumerator Ask()
        {
            var update = CheckConsentInfoUpdated();
            yield return new WaitAtMost(update, ServiceTimeoutSeconds);
            if (update is { HasResulted: true, Result.updated: true })
            {
                var load = LoadConsentForm();
                yield return new WaitAtMost(load, ServiceTimeoutSeconds);
                if (load is { HasResulted: true, Result.form: { } form } && Service.Status == ConsentStatus.Required)
                {
                    var shown = ShowConsentForm(form);
                    while (!shown.IsFinished) yield return null;
                }
            }
            token.SetResult();
        }
    }

    public static WaitToken LoadConsentFormAndCacheForRevoke()
    {
        consentFormCachedForRevoke = null;
        var token = new WaitToken();
        LoadConsentForm().OnFinish(load =>
        {
            consentFormCachedForRevoke = load.Result.form;
            token.SetResult();
        });
        return token;
    }

    /// <summary>Shows the consent form, so that the player can change their consent.</summary>
    public static WaitToken ShowConsentFormForRevoke()
    {
        var token = new WaitToken();
        var cached = consentFormCachedForRevoke;
        // Each form can be shown only once.
        consentFormCachedForRevoke = null;
        if (cached is not null) Show(cached);
        else LoadConsentForm().OnFinish(load => Show(load.Result.form));
        return token;

        void Show(IConsentForm? form)
        {
            if (form is null) token.SetResult();
            else ShowConsentForm(form).OnFinish(_ => token.SetResult());
        }
    }

    public static void Reset() => Service.Reset();

    /// <summary>Sets the result on the main thread. Consent services may call back twice, on any thread.</summary>
    private static void SetResultOnce<T>(WaitToken<T> token, T result) => NimbrelRx.RunAction(() =>
    {
        if (!token.IsFinished) token.SetResult(result);
    });
}

/// <summary>Makes a routine wait for the token, but no longer than the given number of seconds.</summary>
internal sealed class WaitAtMost(WaitTokenBase token, float seconds) : FrameWait
{
    private readonly float end = Time.UnscaledNow + seconds;

    public override bool KeepWaiting => !token.IsFinished && Time.UnscaledNow < end;
}
