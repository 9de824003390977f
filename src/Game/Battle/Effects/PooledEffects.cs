namespace Vantoria.Battle;

public static class PooledEffects
{
    /// <param name="position">Position in the world, or relative to <paramref name="parent"/>.</param>
    /// <param name="seconds">Seconds of game time after which the effect returns to its pool.</param>
    /// <param name="parent">Object that the effect moves with. Null for none.</param>
    public static void PlayAt(
        this Template<ParticleEmitter> template, Vector2 position, float scale = 1f, float seconds = 1f, SceneObject? parent = null)
    {
        var pool = PoolManager.Instance.GetOrCreatePool(template);
        var effect = pool.GetOut();
        effect.Object.SetParent(parent);
        effect.Transform.LocalPosition = position;
        effect.Transform.LocalScale = new Vector2(scale);
        effect.Play();
        pool.PutIn(effect, seconds, timeScale: true);
    }
}
