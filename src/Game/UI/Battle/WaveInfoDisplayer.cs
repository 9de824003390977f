using System.Collections;
using Nimbrel.Globalization;
using Nimbrel.LocalizationSystem;

namespace Vantoria.UI;

/// <summary>Shows the number of each new wave, or a warning if the wave has a boss.</summary>
public sealed class WaveInfoDisplayer : Component
{
    private const float BossBarDelaySeconds = 1f;

    public required IWaveInfoProvider waveInfoProvider;
    public required TextWaveView textWaveView;
    public required BossWarningUI bossWarningUI;
    public required BossHpBarUI bossHpBarUI;

    protected override void OnWake()
    {
        GlobalStream.Battle.onWaveStart.SubscribeUntilDestroy(OnWaveStart, this);
        GlobalStream.Battle.onWaveEnd.SubscribeUntilDestroy(_ => bossHpBarUI.EndShow(), this);
    }

    private void OnWaveStart(WaveSpawner wave)
    {
        if (wave.GetBossInWave() is { } boss)
        {
            bossWarningUI.textName.Text = bossHpBarUI.textName.Text = GetName(boss);
            bossWarningUI.onShowBoss?.Invoke(boss);
            bossWarningUI.StartWarning();
            StartRoutine(ShowBossHp(boss));
            return;
        }
        var (number, all) = (waveInfoProvider.GetCurrentWaveIndex() + 1, waveInfoProvider.GetTotalWave());
        textWaveView.ShowTextWave(StringFormat.FormatOrKeep(LocalizationManager.GetText("wave x/y", TextGroup.UI) ?? "{0}/{1}", [number, all], this));
    }

    private static string GetName(SceneObject boss) =>
        EnemyTable.GetKeyName(boss.Name) is { } key ? LocalizationManager.GetText(key, TextGroup.Name) ?? "" : "";

    private IEnumerator ShowBossHp(SceneObject boss)
    {
        yield return new WaitSeconds(BossBarDelaySeconds);
        if (!boss.IsAlive())
        {
            Log.Info("Boss chết mất roài -> không show hpBar nữa");
            yield break;
        }
        bossHpBarUI.StartShow(boss.Get<ObjectAttribute>() is { } whole
            ? [whole]
            : [.. boss.Children.Select(x => x.Get<ObjectAttribute>()).OfType<ObjectAttribute>()]);
    }
}

/// <summary>A banner that slides in, pauses for a moment and slides out on the other side.</summary>
public sealed class TextWaveView : Component
{
    private Tween? currentTweener;

    public required Label textWave;

    /// <summary>Element that moves across the screen: the text or one of its ancestors.</summary>
    public required Transform banner;

    public required UiRect appearPos;
    public required UiRect endAppearPos;
    public required UiRect disappearPos;
    public float appearDuration = 0.5f;
    public float restTime = 1f;
    public float disappearDuration = 0.5f;
    public Curve appearEase = Curve.EaseInOut;
    public Curve disappearEase = Curve.EaseInOut;
    public SoundData? sfx;

    public void ShowTextWave(string content)
    {
        currentTweener?.Kill();
        Object.Active = true;
        textWave.Text = content;
        sfx?.Play();
        banner.Position = appearPos.Transform.Position;
        currentTweener = banner.DoMoveX(endAppearPos.Transform.Position.X, appearDuration).SetEase(appearEase.At).OnComplete(SlideOut);
    }

    private void SlideOut() =>
        currentTweener = banner.DoMoveX(disappearPos.Transform.Position.X, disappearDuration)
            .SetEase(disappearEase.At).SetDelay(restTime).SetUnscaled().OnComplete(() =>
            {
                currentTweener = null;
                Object.Active = false;
            });
}

/// <summary>Flashes a warning and plays a siren before a boss appears.</summary>
public sealed class BossWarningUI : Component
{
    private const int FlashCount = 3;
    private const float FadeSeconds = 0.4f, EndSeconds = 0.57f, DimAlpha = 0.3f;

    private Sequence? flashing;

    /// <summary>The parts of the warning that flash.</summary>
    public required UiGroup canvasGroup;

    /// <summary>The parts that stay opaque until the warning ends, such as the boss's name.</summary>
    public required UiGroup steadyGroup;

    public required Label textName;
    public required SoundData warningSFX;

    /// <summary>Called with the boss before its warning starts.</summary>
    public Action<SceneObject>? onShowBoss;

    public void StartWarning()
    {
        flashing?.Kill();
        Object.Active = true;
        canvasGroup.Alpha = steadyGroup.Alpha = 1f;
        warningSFX.Play();
        flashing = new Sequence();
        for (var i = 0; i < FlashCount; i++)
        {
            flashing.Append(canvasGroup.DoFade(DimAlpha, FadeSeconds).SetEase(Ease.Linear))
                .Append(canvasGroup.DoFade(1f, FadeSeconds).SetEase(Ease.Linear))
                .AppendCallback(() => warningSFX.Play());
        }
        flashing.Append(canvasGroup.DoFade(0f, EndSeconds).SetEase(Ease.Linear))
            .Join(steadyGroup.DoFade(0f, EndSeconds).SetEase(Ease.Linear))
            .OnComplete(() => Object.Active = false);
    }
}
