using System.Collections;

namespace Vantoria.Content.UI;

/// <summary>Flashes the screen's edges red when the ship is hit, and blue when it is revived.</summary>
internal sealed class ShipAlarm : Component
{
    private const float Seconds = 0.9f;
    private static readonly SoundData ArrivalSound = new("Battle", "Ship Arrives"), HurtSound = new("Battle", "Player Hurt"),
        LostSound = new("Battle", "Ship Lost"), ReviveSound = new("Battle", "Revive");
    private static readonly Color Red = Color.Hex("#ff1f48"), Blue = Color.Hex("#3aa8ff");

    private SoundController? lostSound;

    public required Image edges;

    public static SceneObject Build()
    {
        var edges = EdgeGlow(Red.WithAlpha(0f));
        return edges.With(new ShipAlarm { edges = edges.Require<Image>() });
    }

    /// <summary>Returns a glow along the screen's edges. It is oversized, so that camera shakes never reveal its border.</summary>
    public static SceneObject EdgeGlow(Color color) => Kit.Mark("edge_glow", overhang: 40f, color);

    protected override void OnWake()
    {
        GlobalStream.Battle.onShipLostLife.SubscribeUntilDestroy(_ => Flash(Red, HurtSound), this);
        GlobalStream.Battle.onShipDead.SubscribeUntilDestroy(ship =>
        {
            lostSound = Flash(Red, LostSound);
            StartRoutine(FlashWhenRevived(ship));
        }, this);
        // The defeat has its own tune.
        GlobalStream.Battle.onLose.SubscribeUntilDestroy(() => lostSound?.Stop(), this);
    }

    // Not in a handler of onEnterGameMode, which is not emitted in the first battle and in trial mode.
    protected override void OnStart() => ArrivalSound.Play();

    // Not in a handler of onRevive, which is not emitted in the first battle and in trial mode either.
    private IEnumerator FlashWhenRevived(SceneObject ship)
    {
        while (!ship.Active) yield return null;
        Flash(Blue, ReviveSound);
    }

    private SoundController? Flash(Color color, SoundData sound)
    {
        Tweens.Kill(edges);
        edges.Color = color;
        edges.DoFade(0f, Seconds).SetEase(Ease.InQuad).SetUnscaled();
        return sound.Play();
    }
}

/// <summary>Plays a heartbeat while a ship that had several lives is on its last one.</summary>
internal sealed class LastLifeHeartbeat : Component, IShipDisplay
{
    private static readonly SoundData BeatSound = new("Battle", "Last Life Loop");

    private ObjectAttribute? ship;
    private Action<float>? onLife;
    private SoundController? beatLoop;
    private bool hadSeveralLives;

    public void SetShipAttribute(ObjectAttribute newShipAttribute)
    {
        Unbind();
        ship = newShipAttribute;
        onLife = newShipAttribute.ListAttribute.BindValue(AttributeId.Life, OnLife);
    }

    // Stop listening when the battle ends. Otherwise, a ship that is picked up after a win could start the alarm's heartbeat.
    protected override void OnWake()
    {
        GlobalStream.Battle.onWin.SubscribeUntilDestroy(Unbind, this);
        GlobalStream.Battle.onLose.SubscribeUntilDestroy(Unbind, this);
    }

    protected override void OnDisabled() => StopBeating();

    private void OnLife(float lives)
    {
        hadSeveralLives |= lives > 1f;
        if (!hadSeveralLives || lives != 1f) StopBeating();
        else beatLoop ??= BeatSound.PlayLoop();
    }

    private void Unbind()
    {
        if (onLife is not null) ship?.ListAttribute.UnbindValue(AttributeId.Life, onLife);
        onLife = null;
        StopBeating();
    }

    private void StopBeating()
    {
        beatLoop?.Stop();
        beatLoop = null;
    }
}

/// <summary>Fades out a group when the battle is won or lost, to draw attention to the result.</summary>
internal sealed class FadeAtEnd : Component
{
    private const float Seconds = 0.5f;

    public required UiGroup group;

    protected override void OnWake()
    {
        GlobalStream.Battle.onWin.SubscribeUntilDestroy(Fade, this);
        GlobalStream.Battle.onLose.SubscribeUntilDestroy(Fade, this);
    }

    private void Fade()
    {
        // The player still steers the ship after a win, so the group must not block touches.
        group.BlocksTouches = false;
        group.DoFade(0f, Seconds).SetUnscaled();
    }
}
