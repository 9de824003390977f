using CheatSystem;
using Vantoria.Content.Effects;

namespace Vantoria.Content.UI;

/// <summary>Builds the popup with cheats for developers. It requires the developers' pass phrase.</summary>
public static class PopupCheatLook
{
    private static readonly Vector2 CellSize = new(296f, 78f);

    [Template("View/" + PopupCheatManager.ViewName)]
    public static readonly Template<PopupCheatManager> View = new(() =>
    {
        var smile = Kit.Picture("item/piggy_bank", UiRect.Center(260f, 260f)).With(new Pulse { amount = 0.16f, rate = 2.5f });
        smile.Active = false;
        var cheats = new PopupCheatManager { imageThamLam = smile, logIn = LogIn };
        var buttons = Kit.Group("buttons", UiRect.Fill(30f, 236f, 30f, 100f),
            new GridLayout { Columns = 2, CellSize = CellSize, Spacing = new(14f, 12f), Align = Align.Top });
        Add($"+1,000", "item/coin", from => cheats.PlusCoinWithEffect(1000, from));
        Add($"+1,000", "item/gem", from => cheats.PlusGemWithEffect(1000, from));
        Add($"+100,000", "item/coin", from => cheats.PlusCoinWithEffect(100_000, from));
        Add($"+100,000", "item/gem", from => cheats.PlusGemWithEffect(100_000, from));
        Add($"+20", "item/energy", _ => cheats.PlusEnergy());
        Add($"Boosters", "item/boom", _ => cheats.PlusItemBooster());
        Add($"All levels", "item/map", _ => cheats.UnlockAllLevel());
        Add($"Ship tickets", "item/ticket", _ => cheats.Plus10TicketUseShip());
        Add($"All ships", "item/ships", _ => cheats.UnlockAllShip());
        Add($"All drones", "item/drones", _ => cheats.UnlockAllDrone());
        Add($"Stones", "item/evolution_stone_10", _ => cheats.ButtonPlus100EvolutionStone());
        Add($"Fragments", "item/fragment", _ => cheats.ButtonPlus100Fragment());
        Add($"Drone tickets", "item/drone_ticket", _ => cheats.ButtonPlus100DroneTicket());
        Add($"Log in", "icon/user", _ => cheats.ButtonLoginFb_OnClick());
        return Kit.Popup($"Cheats", 666f, 970f, buttons, AdsButtons(), smile).With(cheats);

        void Add(UiText words, string icon, Action<Button> run)
        {
            var button = Kit.Button(words, tone: Tone.Blue, at: UiRect.Center(CellSize.X, CellSize.Y), icon: icon, size: 28f);
            var pressed = button.Require<Button>();
            pressed.Clicked.Add(() =>
            {
                run(pressed);
                cheats.NotifyThamLam();
            });
            buttons.Add(button);
        }
    });

    /// <summary>Returns the button that opens the cheats. It is hidden until they are enabled.</summary>
    public static SceneObject OpenButton(UiRect at) =>
        Kit.RoundButton("icon/edit", () => ViewResources.Instance.OpenViewForce(PopupCheatManager.ViewName), Tone.Violet, at)
            .With(new ButtonOpenPopupCheat());

    private static WaitToken<string> LogIn()
    {
        var user = new WaitToken<string>();
        if (FacebookManager.Instance is not { } network) return WaitToken<string>.CreateCanceled();
        network.Login().OnFinish(login =>
        {
            if (login.Result.Success) user.SetResult(network.UserID!);
            else user.SetFault(login.Result.Error);
        });
        return user;
    }

    /// <summary>Returns the cheat buttons for battles.</summary>
    public static SceneObject BattleButtons() => Kit.Group("cheats", UiRect.At(Align.Left, 16f, 0f, 84f, 190f),
        Kit.RoundButton("icon/arrow_up", tone: Tone.Violet, at: UiRect.At(Align.Top, 0f, 0f, 76f, 80f)).With(new ButtonSkipCurrentWave()),
        Kit.RoundButton("item/drones", tone: Tone.Violet, at: UiRect.At(Align.Bottom, 0f, 0f, 76f, 80f)).With(new ButtonDropDroneItem()));

    /// <summary>Returns the buttons that control the fake ads and inspect the real ad networks.</summary>
    private static SceneObject AdsButtons()
    {
        var (active, silent, inspector, adapters) = (Switch($" "), Switch($" "), Switch($"Inspect Ads"), Switch($"Log Adapters"));
        var (shown, showHide) = (new UiGroup(), Kit.RoundButton("item/ads", tone: Tone.Violet, at: UiRect.At(Align.Left, 0f, 0f, 84f, 88f)));
        return Kit.Group("ads", UiRect.Along(Align.Bottom, 182f, inset: 34f, margin: 30f), showHide,
            Kit.Group("switches", UiRect.Fill(96f, 6f, 0f, 6f), shown,
                new GridLayout { Columns = 2, CellSize = new(248f, 80f), Spacing = new(10f, 10f), Align = Align.Center },
                active.With(new ButtonCheat_ChangeAdsFakeActiveMode { button = active.Require<Button>(), textButton = active.Label() }),
                silent.With(new ButtonCheat_ChangeAdsFakeShowMode { button = silent.Require<Button>(), textButton = silent.Label() }),
                inspector.With(new ButtonCheat_OpenAdmobAdInspector { button = inspector.Require<Button>() }),
                adapters.With(new ButtonCheat_ShowAdmobAdapterStatus { button = adapters.Require<Button>() })),
            new CheatButtonsManager { buttonShowHide = showHide.Require<Button>(), canvasGroup = shown });

        static SceneObject Switch(UiText words) => Kit.Button(words, tone: Tone.Blue, at: UiRect.Center(240f, 80f), size: 25f);
    }
}
