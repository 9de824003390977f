using System.Collections;

namespace Vantoria.Services;

public readonly record struct CheckConsentInfoUpdatedResult(FormError? error, bool updated);

public readonly record struct LoadConsentFormResult(FormError? error, IConsentForm? form);

public readonly record struct ShowConsentFormResult(FormError? error, IConsentForm form);

/// <summary>Asks whether ads may use what is known of the player, where the law wants it so, and once more when he changes his mind.</summary>
public static class AdmobGDPR
{
    /// <summary>A service that has not answered by then is left alone. The player himself has all the time he wants.</summary>
    private const float AnswerSeconds = 5f;

    private static IConsentForm? consentFormCachedForRevoke;

    static AdmobGDPR() => Statics.OnReset(() => (Service, consentFormCachedForRevoke) = (new LocalConsent(), null));

    public static IConsentService Service { get; set; } = new LocalConsent();

    /// <summary>There is something that the player could change his mind about.</summary>
    public static bool HasForm => consentFormCachedForRevoke is not null || Service.IsFormAvailable;

    public static WaitToken<CheckConsentInfoUpdatedResult> CheckConsentInfoUpdated()
    {
        var token = new WaitToken<CheckConsentInfoUpdatedResult>();
        Service.Update(error =>
        {
            if (error is not null) Log.Error("Check consent info updated error: " + error.Message);
            Answer(token, new(error, error is null));
        });
        return token;
    }

    /// <summary>Nothing to show is no error: most players are never asked.</summary>
    public static WaitToken<LoadConsentFormResult> LoadConsentForm()
    {
        if (!Service.IsFormAvailable) return WaitToken<LoadConsentFormResult>.CreateHasResulted(default);
        var token = new WaitToken<LoadConsentFormResult>();
        Service.LoadForm((form, error) =>
        {
            if (error is not null) Log.Error("Load Consent Form Error: " + error.Message);
            Answer(token, new(error, error is null ? form : null));
        });
        return token;
    }

    public static WaitToken<ShowConsentFormResult> ShowConsentForm(IConsentForm form)
    {
        var token = new WaitToken<ShowConsentFormResult>();
        form.Show(error =>
        {
            if (error is not null) Log.Error("Show consent form error: " + error.Message);
            Answer(token, new(error, form));
        });
        return token;
    }

    /// <summary>Shows the form only when the law asks for it and the player has not answered yet.</summary>
    public static WaitToken CheckAndAskConsent()
    {
        var token = new WaitToken();
        NimbrelRx.RunRoutine(Ask());
        return token;

        IEnumerator Ask()
        {
            var update = CheckConsentInfoUpdated();
            yield return new AtMost(update, AnswerSeconds);
            if (update is { HasResulted: true, Result.updated: true })
            {
                var load = LoadConsentForm();
                yield return new AtMost(load, AnswerSeconds);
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

    /// <summary>A form is good for one show; the next time a new one is loaded.</summary>
    public static WaitToken ShowConsentFormForRevoke()
    {
        var token = new WaitToken();
        var cached = consentFormCachedForRevoke;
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

    /// <summary>Services answer on any thread, and some twice.</summary>
    private static void Answer<T>(WaitToken<T> token, T result) => NimbrelRx.RunAction(() =>
    {
        if (!token.IsFinished) token.SetResult(result);
    });
}

/// <summary>Waits for an answer, but not for ever.</summary>
internal sealed class AtMost(WaitTokenBase token, float seconds) : FrameWait
{
    private readonly float end = Time.UnscaledNow + seconds;

    public override bool KeepWaiting => !token.IsFinished && Time.UnscaledNow < end;
}
