/*
 * Strikes one random target for each row of bullet data and shows a bolt from the gun to it.
 * ExecuteFire picks the targets, then Strike damages them and records a pooled line in
 * listThunderInfo. OnGunUpdate keeps the recorded lines attached to gun and target. A line stays
 * in that list until it expires, the next shot finds targets or the gun is disabled, and then goes
 * back to the pool.
 */
namespace Vantoria.Battle;

/// <summary>Gun that strikes random targets on the screen with lightning.</summary>
public class GunThunder : GunUseBulletData
{
    /// <summary>
    /// The offset is in the gun's local space, so the start of the bolt follows the gun. lastEndPos
    /// is the target's position at the strike and serves as the end once the target is gone.
    /// </summary>
    private readonly record struct ThunderInfo(ThunderLineEffect thunderLine, float fireTime, SceneObject target, Vector2 offset, Vector2 lastEndPos);

    private readonly List<Collider> candidates = [];
    private readonly List<SceneObject> targets = [];
    private readonly List<ThunderInfo> listThunderInfo = [];
    private Pool<ThunderLineEffect>? pool;

    public required ObjectAttribute objectAttribute;
    public int targetLayer;
    public SoundData? shotSFX;
    public required Template<ThunderLineEffect> thunderLineTemplate;

    /// <summary>Seconds that a lightning bolt is visible.</summary>
    public float thunderLineDuration = 0.5f;

    private Pool<ThunderLineEffect> thunderLinePool => pool ??= PoolManager.Instance.GetOrCreatePool(thunderLineTemplate);

    /// <summary>Returns random targets, with repeats if there are too few. The next call reuses the list.</summary>
    public List<SceneObject> FindListTarget(int numberTarget)
    {
        targets.Clear();
        if (numberTarget <= 0) return targets;
        ScreenInWorld.Instance.OverlapInScreenAll(targetLayer, candidates);
        if (candidates.Count == 0) return targets;
        // Picked candidates are removed, so repeats start only when none are left: 5 requested
        // with 2 candidates gives both, then 3 random repeats.
        while (targets.Count < numberTarget)
        {
            if (candidates.Count == 0)
            {
                targets.Add(targets[Rng.Range(0, targets.Count)]);
                continue;
            }
            var pick = Rng.Range(0, candidates.Count);
            targets.Add(candidates[pick].Object);
            candidates.RemoveAt(pick);
        }
        return targets;
    }

    protected override void ExecuteFire()
    {
        var rows = listBulletData;
        if (FindListTarget(rows.Count).Count > 0)
        {
            RemoveLines();
            // At this point there are exactly as many targets as rows, so the index fits both
            // lists.
            for (var i = 0; i < targets.Count; i++) Strike(targets[i], rows[i]);
            shotSFX?.PlayIfNotInFrame(Transform.Position);
        }
        EndFire();
    }

    protected override void OnGunUpdate()
    {
        for (var i = 0; i < listThunderInfo.Count; i++)
        {
            var info = listThunderInfo[i];
            if (Time.Now - info.fireTime > thunderLineDuration)
            {
                ReturnToPool(info.thunderLine);
                // Step back, because the removal moves the next entry into this index.
                listThunderInfo.RemoveAt(i--);
                continue;
            }
            var end = info.target.IsAlive() ? info.target.Transform.Position : info.lastEndPos;
            info.thunderLine.SetPositions(Transform.TransformPoint(info.offset), end);
        }
    }

    /// <summary>
    /// A disabled gun gets no updates, so its visible bolts would not expire by themselves.
    /// </summary>
    protected override void OnGunDisable() => RemoveLines();

    private void Strike(SceneObject target, BulletData row)
    {
        // A target without a Damageable gets neither damage nor a bolt.
        if (target.Get<Damageable>() is not { } damageable) return;
        damageable.TakeDamage(DamageMessageCreator.FillWithPowerLevel(new DamageMessage(), objectAttribute, row.physicDamage));
        var info = new ThunderInfo(thunderLinePool.GetOut(Object), Time.Now, target, row.GetLocalPosition(), target.Transform.Position);
        info.thunderLine.SetSize(row.size);
        info.thunderLine.SetPositions(Transform.TransformPoint(info.offset), info.lastEndPos);
        listThunderInfo.Add(info);
    }

    private void RemoveLines()
    {
        foreach (var info in listThunderInfo) ReturnToPool(info.thunderLine);
        listThunderInfo.Clear();
    }

    private void ReturnToPool(ThunderLineEffect line)
    {
        // Detach the pooled line from this gun. Otherwise, it would be destroyed along with the gun.
        if (thunderLinePool.PutIn(line)) line.Object.SetParent(null);
    }
}
