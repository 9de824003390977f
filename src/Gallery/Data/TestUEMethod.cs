using System.Diagnostics;

namespace Nimbrel.SaveGameObsSystem.Examples;

/// <summary>Manual test for event counters, with up to 10,000 events at once.</summary>
public sealed class TestUEMethod : Component
{
    private const int Many = 10_000;

    private static UserEvent UE => SaveGameObs.UE!;

    protected override void OnDestroyed() => ExampleStore.Logout();

    public void Login() => Measure("Login time", () => ExampleStore.Login());

    public void PlusEvent() => UE.PlusAmountOfDate(Clock.Now, "xin chao cac ban", 5);

    public void GetAmount() => Log.Info($"amount: {UE.GetTotalAmount("e1")}");

    /// <summary>Records 10,000 events with random names and parameters, on random days of the last 27 years.</summary>
    public void PlusMultiEvent()
    {
        var keys = new List<UserEventKey>();
        for (var i = 0; i < Many; i++)
            keys.Add(new() { name = $"e{Rng.Range(1, Many)}", parameter = Rng.Range(0, 100) < 50 ? $"p{Rng.Range(1, Many)}" : null });
        Measure("Plus multi", () =>
        {
            foreach (var key in keys) UE.PlusAmountOfDate(Clock.Now.AddDays(-Rng.Range(0, Many)), key.name, key.parameter, Rng.Range(1, 50));
        });
    }

    public void GetMultiAmount() => Measure("Get Multi", () =>
    {
        for (var i = 0; i < 1000; i++) UE.GetTotalAmount("e1");
    });

    public void DeleteAllDayOutCapacity() => Measure("DeleteAllDayOutOfCapacity", () => UE.DeleteAllDayOutOfCapacity(3));

    private static void Measure(string name, Action act)
    {
        var watch = Stopwatch.StartNew();
        act();
        Log.Info($"{name}: {watch.ElapsedMilliseconds}");
    }
}
