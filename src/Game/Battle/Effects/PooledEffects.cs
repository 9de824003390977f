namespace Vantoria.Battle;

public static class PooledEffects
{
    /// <param name="position">Position in the world, or relative to <paramref name="parent"/>.</param>
    /// <param name="seconds">Seconds of game time after which the effect returns to its pool.</param>
    /// <param name="parent">Object that the effect moves with. Null for none.</param>
    public static void PlayAt(
        this Template<ParticleEmitter> template, Vector2 position, float scale = 1f, float seconds = 1f, SceneObject? parent = null)
    {
        var (pool, effect) = Play(template, position, scale, parent);
        pool.PutIn(effect, seconds, timeScale: true);
    }

    /// <summary>Plays the effect, and returns the action that removes it. Call this action exactly once.</summary>
    /// <param name="position">Position relative to <paramref name="parent"/>.</param>
    public static Action PlayUntilRemoved(this Template<ParticleEmitter> template, Vector2 position, SceneObject? parent)
    {
        var (pool, effect) = Play(template, position, 1f, parent);
        return () => pool.PutIn(effect);
    }

    private static (Pool<ParticleEmitter> Pool, ParticleEmitter Effect) Play(
        Template<ParticleEmitter> template, Vector2 position, float scale, SceneObject? parent)
    {
        var pool = PoolManager.Instance.GetOrCreatePool(template);
        var effect = pool.GetOut();
        effect.Object.SetParent(parent);
        effect.Transform.LocalPosition = position;
        effect.Transform.LocalScale = new Vector2(scale);
        effect.Play();
        return (pool, effect);
    }
}
