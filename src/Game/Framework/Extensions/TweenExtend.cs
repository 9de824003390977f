namespace Nimbrel.Extension.TweenExtension;

/// <summary>Creates a tween that calls a function in each frame instead of changing a property.</summary>
public static class TweenExtend
{
    /// <param name="action">Called with the eased time in seconds, and its change since the last call.</param>
    public static Tween DoUpdate(Action<float, float> action, float duration)
    {
        var lastElapsed = 0f;
        return Tweens.To(static () => 0f, elapsed =>
        {
            var step = elapsed - lastElapsed;
            lastElapsed = elapsed;
            action(elapsed, step);
        }, duration, duration);
    }
}

/// <summary>Tweens that rotate the up axis of objects towards a direction, position or target.</summary>
public static class TweenExtension_Transform
{
    extension(Transform transform)
    {
        public Tween DoYRotate(Vector2 endDirection, float duration) =>
            transform.DoTurnTo(Vector2.UnitY.AngleTo(endDirection), duration);

        public Tween DoYRotate(Vector2 endDirection, float rotateSpeed, float duration) =>
            Turn([transform], _ => endDirection, rotateSpeed, duration);

        public Tween DoYLookAtPos(Vector2 worldPosition, float duration) =>
            transform.DoYRotate(worldPosition - transform.Position, duration);

        public Tween DoYLookAtPos(Vector2 worldPosition, float rotateSpeed, float duration) =>
            Turn([transform], x => worldPosition - x.Position, rotateSpeed, duration);

        /// <summary>Keeps turning the object's up axis towards a moving target. Returns null if there is no target.</summary>
        public Tween? DoYLookAtTarget(SceneObject? target, float rotateSpeed, float duration) =>
            LookAt([transform], target, rotateSpeed, duration);

        public Tween DoYLookAtTarget(SceneObject? target, Vector2 lookDirectionIfTargetNull, float rotateSpeed, float duration) =>
            target.IsAlive() ? LookAt([transform], target, rotateSpeed, duration)!
                : transform.DoYRotate(lookDirectionIfTargetNull, rotateSpeed, duration);
    }

    extension<TComp>(IReadOnlyList<TComp> listComponent) where TComp : Component
    {
        public Tween DoYRotate(Vector2 endDirection, float duration) => listComponent.DoYRotate(_ => endDirection, duration);

        /// <param name="endDirection">Returns the final direction of an object. Called once for each object, before the tween starts.</param>
        public Tween DoYRotate(Func<Transform, Vector2> endDirection, float duration)
        {
            var rotations = GetAliveTransforms(listComponent)
                .Select(x => (Transform: x, Start: x.Rotation, Turn: x.Up.AngleTo(endDirection(x)))).ToArray();
            return TweenExtend.DoUpdate((elapsed, _) =>
            {
                var progress = duration > 0f ? elapsed / duration : 1f;
                foreach (var x in rotations)
                    if (x.Transform.Object.IsAlive()) x.Transform.Rotation = x.Start + x.Turn * progress;
            }, duration);
        }

        public Tween DoYRotate(Vector2 endDirection, float rotateSpeed, float duration) =>
            Turn(GetAliveTransforms(listComponent), _ => endDirection, rotateSpeed, duration);

        public Tween DoYLookAtPos(Vector2 worldPosition, float rotateSpeed, float duration) =>
            Turn(GetAliveTransforms(listComponent), x => worldPosition - x.Position, rotateSpeed, duration);

        /// <summary>Keeps turning the objects' up axes towards a moving target. Returns null if there is no target.</summary>
        public Tween? DoYLookAtTarget(SceneObject? target, float rotateSpeed, float duration) =>
            LookAt(GetAliveTransforms(listComponent), target, rotateSpeed, duration);

        public Tween DoYLookAtTarget(SceneObject? target, Vector2 lookDirectionIfTargetNull, float rotateSpeed, float duration) =>
            target.IsAlive() ? LookAt(GetAliveTransforms(listComponent), target, rotateSpeed, duration)!
                : listComponent.DoYRotate(lookDirectionIfTargetNull, rotateSpeed, duration);
    }

    private static Transform[] GetAliveTransforms<TComp>(IReadOnlyList<TComp> components) where TComp : Component =>
        [.. components.Where(x => x.IsAlive()).Select(x => x.Transform)];

    private static Tween? LookAt(Transform[] transforms, SceneObject? target, float rotateSpeed, float duration)
    {
        if (target.IsAlive()) return Turn(transforms, x => target.Transform.Position - x.Position, rotateSpeed, duration);
        Log.Error("Cannot tween because target null");
        return null;
    }

    /// <summary>Turns objects towards a direction for the given duration.</summary>
    /// <param name="rotateSpeed">Degrees per second.</param>
    private static Tween Turn(Transform[] transforms, Func<Transform, Vector2> directionOf, float rotateSpeed, float duration) =>
        TweenExtend.DoUpdate((_, step) =>
        {
            foreach (var x in transforms)
                if (x.Object.IsAlive()) x.RotateToward(directionOf(x), rotateSpeed * step);
        }, duration);
}
