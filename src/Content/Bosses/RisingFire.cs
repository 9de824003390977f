namespace Vantoria.Content.Bosses;

/// <summary>Lets a mini boss fire a second gun from its second phase on, and more often in its last phase.</summary>
internal sealed class RisingFire : Component
{
    private const float ShotsPerSecond = 0.4f, LastShotsPerSecond = 0.6f;

    public required ObjectDamageable damageable;
    public required Gun gun;

    protected override void OnUpdate()
    {
        var left = damageable.CurrentHpNormalized;
        gun.autoFire = left > 0f && left <= BossBehaviour.PhasesBelowHp[0];
        gun.fireRate = left <= BossBehaviour.PhasesBelowHp[1] ? LastShotsPerSecond : ShotsPerSecond;
    }
}
