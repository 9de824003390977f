using System.Collections;

namespace Vantoria.Battle;

/// <summary>Gun that places a row of feathers and, once they have appeared, fires them together.</summary>
public sealed class Ship10Attack4 : GunUseBulletData
{
    private const float AppearDuration = 0.75f;
    private Pool<Bullet> bulletPool = null!;

    public required ObjectAttribute objectAttribute;
    public required Template<Bullet> bulletTemplate;
    public float bulletTimeOut = 30f;
    public int numberBulletPreFire = 10;
    public float spacePerBullet = 0.1f;
    public SoundData? shotSFX;

    protected override void OnGunStart()
    {
        bulletPool = PoolManager.Instance.GetOrCreatePool(bulletTemplate);
        bulletPool.Prewarm(numberBulletPreFire);
    }

    // The salvo runs outside this component, so that it continues even if the ship is deactivated.
    protected override void ExecuteFire() => NimbrelRx.RunRoutine(Salvo());

    private IEnumerator Salvo()
    {
        if (listBulletData.Count == 0)
        {
            EndFire();
            yield break;
        }
        var row = listBulletData[0];
        var salvo = new Bullet[numberBulletPreFire];
        var first = row.GetWorldPosition(Transform) - new Vector2((spacePerBullet * numberBulletPreFire - 1f) / 2f, 0f);
        for (var i = 0; i < salvo.Length; i++)
        {
            salvo[i] = bulletPool.Load(first + new Vector2(spacePerBullet * i, 0f), objectAttribute, row.physicDamage, row.speed);
            bulletPool.PutIn(salvo[i], bulletTimeOut, timeScale: true);
            (salvo[i] as Ship10BulletAttack4)?.PlaySpawnEffect(AppearDuration);
        }
        var direction = row.GetDirectionUp(Transform);
        yield return new WaitSeconds(AppearDuration);

        // During the wait, the ship or some of the bullets may have been destroyed.
        if (this.IsAlive()) direction = row.GetDirectionUp(Transform);
        foreach (var bullet in salvo)
            if (bullet.IsAlive() && bullet.Object.Active) bullet.Fire(direction);
        if (!this.IsAlive()) yield break;
        shotSFX?.PlayIfNotInFrame(Transform.Position);
        EndFire();
    }
}

/// <summary>Bullet that fades in before it is fired.</summary>
public sealed class Ship10BulletAttack4 : BulletNormal
{
    private const string FadeAmount = "_FadeAmount";

    /// <summary>Renderer whose material fades in. If null, the renderer on the same object is used.</summary>
    public Renderer? spriteRenderer;

    public required Template<ParticleEmitter> spawnVfxTemplate;
    public required Template<ParticleEmitter> fireVfxTemplate;

    public void PlaySpawnEffect(float duration)
    {
        var material = spriteRenderer!.Material;
        material.Set(FadeAmount, 1f);
        Tweens.To(material, static x => x.GetFloat(FadeAmount), static (x, value) => x.Set(FadeAmount, value), 0f, duration);
        spawnVfxTemplate.PlayAt(Transform.Position, seconds: 3f);
    }

    public override void Fire(Vector2 direction)
    {
        base.Fire(direction);
        fireVfxTemplate.PlayAt(Transform.Position, seconds: 3f);
    }

    protected override void OnWake()
    {
        spriteRenderer ??= Object.Require<Renderer>();
        // Each bullet needs its own material to fade independently.
        spriteRenderer.Material = spriteRenderer.Material.Copy();
    }
}
