using Nimbrel.SaveGameSystem;

namespace Vantoria.Gallery;

/// <summary>Logs in a player with a separate save and a clock that can be advanced.</summary>
internal sealed class TrialPlayer : Component
{
    private const string Id = "gallery player";

    private readonly MovedClock clock = new();

    protected override void OnWake()
    {
        clock.Real = Clock.Source;
        Clock.Source = clock;
        Begin();
    }

    protected override void OnDestroyed()
    {
        End();
        Clock.Source = clock.Real;
    }

    /// <summary>Simulates closing the game and opening it again after some time.</summary>
    public void Restart(TimeSpan later = default)
    {
        End();
        clock.Ahead += later;
        Begin();
    }

    /// <summary>Moves the clock forward while the game keeps running.</summary>
    public void Wait(TimeSpan time) => clock.Ahead += time;

    private static void Begin()
    {
        SaveGame.Login(Id);
        SaveGame.SetDefaultDatabase(Id);
        if (!ShipDI.IsShipUnlocked(ShipDI.defaultShipId))
        {
            MoneyDI.SetDefaultCoin(10000f);
            ShipDI.UnlockShip(ShipDI.defaultShipId);
        }
        DayChange.RunIfNewDay();
        Scenes.Persistent.Add(new SceneObject("energy") { new EnergyManager() });
    }

    private static void End()
    {
        EnergyManager.Instance?.Object.DestroyNow();
        SaveGame.Logout(Id);
    }

    private sealed class MovedClock : TimeProvider
    {
        public TimeProvider Real { get; set; } = System;
        public TimeSpan Ahead { get; set; }
        public override TimeZoneInfo LocalTimeZone => Real.LocalTimeZone;

        public override DateTimeOffset GetUtcNow() => Real.GetUtcNow() + Ahead;
    }
}
