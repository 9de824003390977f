namespace Vantoria.Gallery;

/// <summary>Flies the ship in place of a player. Call <see cref="Steer"/> after every frame.</summary>
public sealed class Autopilot(Skill skill, Random random)
{
    public const int FramesPerLook = 3;

    /// <summary>Frame rate for which the autopilot's reactions are tuned.</summary>
    public const float FramesPerSecond = FramesPerLook / Eyes.Interval;

    private readonly Eyes eyes = new(skill, random);
    private readonly Hand hand = new(skill, MathF.Tau * random.NextSingle());
    private int frame;
    private float nextDecisionTime;

    public void Steer()
    {
        if (PlayerShipSingleton.GetShipObject(0) is not { ActiveInHierarchy: true } ship) return;
        if (ship.Require<PlayerShipInput>() is not { Enabled: true } input) return;
        if (frame++ % FramesPerLook == 0)
        {
            eyes.Look(ship.Transform.Position, reach: 4f);
            if (Time.Now >= nextDecisionTime)
            {
                nextDecisionTime = Time.Now + skill.Pause;
                hand.Decide(ship.Transform.Position, eyes);
            }
        }
        input.shipMovement.MoveToPos(ScreenInWorld.Instance.ClampPosInScreen(hand.Move(ship.Transform.Position, Time.Delta), input.shipSize));
    }
}
