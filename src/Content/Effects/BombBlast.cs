using static Vantoria.Content.Effects.EffectParts;

namespace Vantoria.Content.Effects;

/// <summary>Sends a shockwave from the ship over the whole screen when a bomb explodes.</summary>
internal sealed class BombBlast : Component
{
    [Template("Effect/bomb")]
    public static readonly Template<ParticleEmitter> Effect = EffectParts.Effect("bomb", () =>
    [
        Flash(3f, "fx/burst_cyan").DrawnAt(BattleOrder.PlayerFlash),
        // Everything wide is drawn with the sky, so that it does not cover the buttons.
        Wave(),
        Blast(11f, 0.35f, Glow.Cyan.Middle).DrawnAt(BattleOrder.SkyLight),
        Shine(Glow.Cyan.Faint, 9f, 0.5f).DrawnAt(BattleOrder.SkyLight),
        Spikes(26, 1f, 26f, 0.7f, Glow.Cyan.Middle).DrawnAt(BattleOrder.SkyLight),
    ]);

    private static readonly Explosion Bomb = new(Effect, new SoundData("Battle", "Pickup Bomb"), 1.2f);

    /// <summary>Returns an emitter of the light that the shockwave casts on the sky.</summary>
    private static ParticleEmitter Wave()
    {
        var wave = Light(Glow.Cyan, 26f, 0.5f, "fx/shockwave").DrawnAt(BattleOrder.SkyLight);
        (wave.SizeOverLife, wave.Color) = (new Curve(0.15f, 0.65f, 0.88f, 1f), Glow.Cyan.Soft);
        return wave;
    }

    protected override void OnWake() => GlobalStream.Battle.onBomb.SubscribeUntilDestroy(ship => Bomb.SetOff(ship.Transform.Position), this);
}
