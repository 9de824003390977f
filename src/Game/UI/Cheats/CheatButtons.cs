using HouseAds;
using Nimbrel.AdsSystem;

namespace CheatSystem;

/// <summary>Base class of developer buttons. Subclasses define the action.</summary>
public abstract class ButtonCheatBase : Component
{
    public required Button button { get; init; }

    protected override void OnWake() => button.Clicked.Add(Button_OnClick);

    protected abstract void Button_OnClick();
}

/// <summary>A developer button that changes how the fake ads behave.</summary>
public abstract class ButtonCheatFakeAds : ButtonCheatBase
{
    private const string NoAds = "AdsManager instance not exist";

    public required Label textButton { get; init; }

    protected override void OnEnabled() => textButton.Text = Fake is { } fake ? Describe(fake) : NoAds;

    protected override void Button_OnClick()
    {
        if (Fake is not { } fake)
        {
            Log.Error(NoAds);
            return;
        }
        Change(fake);
        textButton.Text = Describe(fake);
    }

    protected abstract string Describe(FakeAdsService fake);
    protected abstract void Change(FakeAdsService fake);

    private static FakeAdsService? Fake => AdsManager.Instance is null ? null : AdsManager.GetAdsService<FakeAdsService>(FakeAdsService.id);
}

public sealed class ButtonCheat_ChangeAdsFakeActiveMode : ButtonCheatFakeAds
{
    protected override string Describe(FakeAdsService fake) => fake.ActiveMode == FakeAdsActiveMode.On ? "Disable Fake Ads" : "Enable Fake Ads";

    protected override void Change(FakeAdsService fake) =>
        fake.ActiveMode = fake.ActiveMode == FakeAdsActiveMode.On ? FakeAdsActiveMode.Off : FakeAdsActiveMode.On;
}

public sealed class ButtonCheat_ChangeAdsFakeShowMode : ButtonCheatFakeAds
{
    protected override string Describe(FakeAdsService fake) =>
        fake.ShowMode == FakeAdsShowMode.Silent ? "Disable Fake Ads Silent" : "Enable Fake Ads Silent";

    protected override void Change(FakeAdsService fake) =>
        fake.ShowMode = fake.ShowMode == FakeAdsShowMode.Silent ? FakeAdsShowMode.Normal : FakeAdsShowMode.Silent;
}

/// <summary>A developer button that opens the debug window of the game's own ad network, despite the class name.</summary>
public sealed class ButtonCheat_OpenAdmobAdInspector : ButtonCheatBase
{
    protected override void Button_OnClick() => HouseNetwork.OpenInspector(error =>
    {
        if (error is not null) Log.Error($"Open Admob TestSuite error: {error.Code} - {error.Message}");
    });
}

/// <summary>A developer button that logs whether each adapter of the ad network is initialised.</summary>
public sealed class ButtonCheat_ShowAdmobAdapterStatus : ButtonCheatBase
{
    protected override void Button_OnClick() => HouseNetwork.Initialize(adapters =>
    {
        foreach (var (name, isReady) in adapters) Log.Info($"1234 Adapter: {name}{(isReady ? " is initialized." : " not ready.")}");
    });
}

/// <summary>A panel of developer buttons, with a button to show and hide it.</summary>
public sealed class CheatButtonsManager : Component
{
    private bool isVisible;

    public required Button buttonShowHide { get; init; }
    public required UiGroup canvasGroup { get; init; }

    public void ButtonShowHide_OnClick() => Show(!isVisible);

    protected override void OnWake() => Show(false);

    protected override void OnStart()
    {
        Object.Active = GameConfigLibrary.enableCheat;
        buttonShowHide.Clicked.Add(ButtonShowHide_OnClick);
    }

    private void Show(bool visible)
    {
        isVisible = canvasGroup.BlocksTouches = visible;
        canvasGroup.Alpha = visible ? 1f : 0f;
    }
}

/// <summary>Base class for developer buttons that are shown during a battle.</summary>
public abstract class ButtonCheatInBattle : Component
{
    protected override void OnWake() => Object.Require<Button>().Clicked.Add(Button_OnClick);

    protected override void OnStart() => Object.Active = GameConfigLibrary.enableCheat;

    protected abstract void Button_OnClick();
}

/// <summary>A developer button that ends the current wave and removes its enemies without death animations.</summary>
public sealed class ButtonSkipCurrentWave : ButtonCheatInBattle
{
    protected override void Button_OnClick()
    {
        if (WaveSpawner.ListWaveStartedSpawn.FirstOrDefault() is not { } wave) return;
        var enemies = wave.ListEnemySpawned.ToArray();
        wave.Object.Get<WaveEnder>()?.EndWave();
        foreach (var enemy in enemies)
            if (enemy.IsAlive()) enemy.GetAllInChildren<EnemyDead>(includeInactive: true).ForEach(x => x.DeadSilent(null));
    }
}

/// <summary>A developer button that drops a random drone pickup in the middle of the screen.</summary>
public sealed class ButtonDropDroneItem : ButtonCheatInBattle
{
    protected override void Button_OnClick() =>
        DropItemManager.Instance?.DropDrone(DroneTable.Rows[Rng.Range(0, DroneTable.Rows.Count)].Id, ScreenInWorld.Instance.Center);
}
