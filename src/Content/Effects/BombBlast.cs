using static Vantoria.Content.Effects.EffectParts;

namespace Vantoria.Content.Effects;

/// <summary>Sends a shockwave from the ship over the whole screen when a bomb explodes.</summary>
internal sealed class BombBlast : Component
{
    [Template("Effect/bomb")]
    public static readonly Template<ParticleEmitter> Effect = EffectParts.Effect("bomb", () =>
    [
        Light(Glow.Cyan, 3f, 0.24f, "fx/flare").DrawnAt(BattleOrder.PlayerFlash),
        // Wide lights are drawn with the sky, so that they do not cover the buttons.
        Ring(Glow.Cyan, 26f, 0.5f, "fx/shockwave").DrawnAt(BattleOrder.SkyLight),
        Ring(Glow.Cyan, 20f, 0.6f).DrawnAt(BattleOrder.SkyLight),
        Shine(Glow.Cyan.Faint, 9f, 0.5f).DrawnAt(BattleOrder.SkyLight),
        Sparks(Glow.Cyan, 50, 0.8f, 26f, 0.8f).DrawnAt(BattleOrder.PlayerFlash),
    ]);

    private static readonly Explosion Blast = new(Effect, new SoundData("Battle", "Pickup Bomb"), 1.2f, 0.3f, 0.6f);

    protected override void OnWake() => GlobalStream.Battle.onBomb.SubscribeUntilDestroy(ship => Blast.SetOff(ship.Transform.Position), this);
}
