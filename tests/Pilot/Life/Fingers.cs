namespace Vantoria.Pilot;

/// <summary>Input of a simulated player, who can tap visible buttons and press the back key.</summary>
/// <param name="frame">Called to simulate a number of seconds.</param>
/// <param name="tell">Called with a description of each action.</param>
public sealed class Fingers(Action<double> frame, Action<string> tell)
{
    private const double Moment = 1.0 / 60;

    /// <summary>Number of presses after which <see cref="GoHome"/> gives up.</summary>
    private const int MaxPresses = 60;

    public static bool IsHome => Scenes.Current.Name == MainMenuManager.SceneName && BackManager.Topmost is MainMenuManager menu
        && menu.viewTab.GetCurrentTabId() == "home";

    /// <summary>Visible button that leads out of a battle. Null if there is none.</summary>
    public static Button? WayOut => FirstSeen(
        Scenes.Find<PopupPauseManager>()?.buttonHome, Scenes.Find<PopupWinManager>()?.buttonHome, Scenes.Find<PopupLoseManager>()?.buttonHome,
        Scenes.Find<PopupRevive>()?.buttonClose);

    /// <summary>True if the button is enabled and nothing covers its centre.</summary>
    public static bool IsSeen(Button button) =>
        button.IsActiveAndEnabled && Ui.TopmostAt(button.Object.Rect!.OnScreen) is { } top && top.GetInParents<Button>() == button;

    public static Button? FirstSeen(params ReadOnlySpan<Button?> buttons)
    {
        foreach (var button in buttons)
            if (button is not null && IsSeen(button)) return button;
        return null;
    }

    /// <summary>Describes what is at the centre of the screen and what handles the back key, for a report.</summary>
    public static string Whereabouts()
    {
        var way = "";
        for (var at = Ui.TopmostAt(Ui.ScreenCenter); at is not null; at = at.Parent) way = $"/{at.Name}{way}";
        return $"{Scenes.Current.Name}, where {way} is on top and {BackManager.Topmost?.GetType().Name ?? "nothing"} handles the back key";
    }

    public void Tap(Button button)
    {
        tell($"taps {button.Object.Parent?.Name}/{button.Object.Name}");
        TapAt(button.Object.Rect!.OnScreen);
    }

    public void Tap(Vector2 place)
    {
        tell($"taps {place}");
        TapAt(place);
    }

    public void Press(string key)
    {
        tell($"presses {key}");
        Input.FeedKey(key, down: true);
        frame(Moment);
        Input.FeedKey(key, down: false);
    }

    public void Release()
    {
        if (Input.TouchCount == 0) return;
        Input.FeedTouch(0, TouchPhase.Ended, Input.Touches[0].Position);
        frame(Moment);
    }

    /// <summary>Returns to the menu's home tab with the back key and, in a battle, its exit button. Returns false if that does not work.</summary>
    public bool GoHome(Func<bool>? giveUp = null)
    {
        Release();
        for (var press = 0; press < MaxPresses; press++)
        {
            if (IsHome) return true;
            if (giveUp?.Invoke() == true) return false;
            if (WayOut is { } exit) Tap(exit);
            else Press(Input.BackKey);
            for (var i = 0; i < 60; i++) frame(Moment);
        }
        return IsHome;
    }

    private void TapAt(Vector2 place)
    {
        Release();
        Input.FeedTouch(0, TouchPhase.Began, place);
        frame(Moment);
        Input.FeedTouch(0, TouchPhase.Ended, place);
        frame(Moment);
    }
}
