namespace Vantoria.Battle;

/// <summary>Base class for effects that are visible while one of the ship's boosters is running.</summary>
public abstract class BoosterEffect : Component
{
    private readonly Disposables disposables = new();

    /// <summary>Effect of the booster. Needs its own object, which is deactivated while the booster is not running.</summary>
    public required ParticleEmitter vfx;

    protected abstract string BoosterName { get; }

    protected abstract Booster? GetBooster();

    protected T? Managed<T>() where T : Booster => Object.GetInParents<ComponentManager>()?.GetComponentManaged<T>();

    protected override void OnEnabled()
    {
        if (GetBooster() is not { } booster)
        {
            Log.Error("Không thể init effect vì không tìm thấy booster: " + BoosterName, this);
            return;
        }
        booster.onBoostStart.Subscribe(_ => Show()).AddTo(disposables);
        booster.onBoostEnd.Subscribe(_ => Hide()).AddTo(disposables);
        if (booster.IsRunning) Show();
    }

    protected override void OnDisabled()
    {
        disposables.Dispose();
        Hide();
    }

    private void Show()
    {
        vfx.Object.Active = true;
        vfx.Play();
    }

    private void Hide()
    {
        vfx.Stop();
        vfx.Object.Active = false;
    }
}

public sealed class ShieldInvulnerableEffect : BoosterEffect
{
    protected override string BoosterName => "Shield Invulnerable";

    protected override Booster? GetBooster() => Managed<ShieldInvulnerable>();
}

public sealed class ShieldWithHPEffect : BoosterEffect
{
    protected override string BoosterName => "Shield With HP";

    protected override Booster? GetBooster() => Managed<ShieldWithHP>();
}

public sealed class SuperPowerEffect : BoosterEffect
{
    protected override string BoosterName => "Super Power";

    protected override Booster? GetBooster() => Managed<SuperPower>();
}

/// <summary>Makes the ship glow during the additional attacks that evolution unlocks.</summary>
public sealed class EvolutionCombatEffect : Component
{
    private const float CheckIntervalSeconds = 0.1f;
    private EvolutionCombatManager? evolutionCombatManager;
    private float lastTimeCheck = -999f;

    public required ParticleEmitter vfx;

    protected override void OnStart() => evolutionCombatManager = Object.GetInParents<EvolutionCombatManager>();

    protected override void OnEnabled() => StopGlow();

    protected override void OnDisabled() => StopGlow();

    protected override void OnUpdate()
    {
        if (Time.Now - lastTimeCheck < CheckIntervalSeconds) return;
        lastTimeCheck = Time.Now;
        if (evolutionCombatManager?.AnyNeedShowRunningEffect() != true) StopGlow();
        else if (!vfx.IsPlaying) vfx.Play();
    }

    private void StopGlow()
    {
        if (vfx.IsPlaying) vfx.Stop();
    }
}
