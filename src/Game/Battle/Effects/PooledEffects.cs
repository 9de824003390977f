namespace Vantoria.Battle;

public static class PooledEffects
{
    /// <param name="seconds">Seconds of game time after which the effect returns to its pool.</param>
    public static void PlayAt(this Template<ParticleEmitter> template, Vector2 position, float scale = 1f, float seconds = 1f)
    {
        var pool = PoolManager.Instance.GetOrCreatePool(template);
        var effect = pool.GetOut(position);
        effect.Transform.LocalScale = new Vector2(scale);
        effect.Play();
        pool.PutIn(effect, seconds, timeScale: true);
    }
}
