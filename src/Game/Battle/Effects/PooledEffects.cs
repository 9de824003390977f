namespace Vantoria.Battle;

public static class PooledEffects
{
    /// <summary>Plays the effect once at a position. Its instance returns to the pool after this many seconds of game time.</summary>
    public static void PlayAt(this Template<ParticleEmitter> template, Vector2 position, float scale = 1f, float seconds = 1f)
    {
        var pool = PoolManager.Instance.GetOrCreatePool(template);
        var effect = pool.GetOut(position);
        effect.Transform.LocalScale = new Vector2(scale);
        effect.Play();
        pool.PutIn(effect, seconds, timeScale: true);
    }
}
