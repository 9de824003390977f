namespace Vantoria.Framework;

/// <summary>Helpers for moving physics bodies. To tween the velocity, use <see cref="Body.DoVelocity"/>.</summary>
public static class Rigidbody2DExtension
{
    private const float BrakeAngle = 45f;

    extension(Body body)
    {
        public void SetVelocityX(float x) => body.Velocity = body.Velocity with { X = x };

        public void SetVelocityY(float y) => body.Velocity = body.Velocity with { Y = y };

        /// <summary>Moves the vertical velocity towards the given value, by at most <paramref name="maxDelta"/>.</summary>
        public void VelocityYTowards(float velY, float maxDelta) =>
            body.SetVelocityY(body.Velocity.Y + Math.Clamp(velY - body.Velocity.Y, -maxDelta, maxDelta));

        public void AddForceLimitVelocity(Vector2 force, float maxVelocity) =>
            body.Velocity = ClampSpeed(body.Velocity + force * Time.Delta, maxVelocity);

        /// <summary>Pushes the body away from a point. The force decreases with the distance.</summary>
        public void AddExplosionForce(float explosionForce, Vector2 explosionPosition, float explosionRadius, float upwardsModifier = 0f,
            ForceMode forceMode = ForceMode.Force)
        {
            var offset = body.Transform.Position - explosionPosition;
            var distance = offset.Length();
            if (distance >= explosionRadius) return;
            body.AddForce(offset.Normalized * (explosionForce * (1f - distance / explosionRadius)) + new Vector2(0f, upwardsModifier), forceMode);
        }

        /// <summary>Accelerates the body towards a target for one frame. Brakes if the body moves in the wrong direction.</summary>
        /// <param name="restrictRadius">Distance from the target within which the body keeps its current direction.</param>
        public void FollowTarget(Transform target, float maxFollowSpeed, float brakeMulti, float restrictRadius = 0f)
        {
            var direction = target.Position - body.Transform.Position;
            if (direction.Length() < restrictRadius) direction = body.Velocity;
            var acceleration = direction.Normalized * maxFollowSpeed;
            if (MathF.Abs(body.Velocity.AngleTo(direction)) > BrakeAngle) acceleration -= body.Velocity * brakeMulti;
            body.AddForceLimitVelocity(acceleration, maxFollowSpeed);
        }
    }

    private static Vector2 ClampSpeed(Vector2 velocity, float maxSpeed) => velocity.Length() > maxSpeed ? velocity.Normalized * maxSpeed : velocity;
}
