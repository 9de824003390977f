namespace Vantoria.Battle;

/// <summary>Pushes an object up briefly after every hit.</summary>
public sealed class PushEffectOnTakeDamage : Component
{
    private const float PushDistance = 0.15f, PushSeconds = 0.075f;
    private Sequence? currentSequence;
    private float initPosY;

    public required ObjectDamageable damageable;
    public required Transform targetPush;

    protected override void OnWake()
    {
        initPosY = targetPush.LocalPosition.Y;
        damageable.Events.OnTakeDamage.Add(_ =>
        {
            currentSequence?.Kill();
            currentSequence = new Sequence().Append(targetPush.DoLocalMoveY(initPosY + PushDistance, PushSeconds))
                .Append(targetPush.DoLocalMoveY(initPosY, PushSeconds));
        });
    }
}
