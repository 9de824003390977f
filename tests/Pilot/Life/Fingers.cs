namespace Vantoria.Pilot;

/// <summary>Taps visible buttons and presses the back key for a simulated player.</summary>
/// <param name="frame">Called to let the game run for a number of seconds.</param>
/// <param name="record">Called with a description of each action.</param>
public sealed class Fingers(Action<double> frame, Action<string> record)
{
    private const double FrameSeconds = 1.0 / 60;

    /// <summary>Number of presses after which <see cref="GoHome"/> gives up.</summary>
    private const int MaxPresses = 60;

    public static bool IsHome => Scenes.Current.Name == MainMenuManager.SceneName && BackManager.Topmost is MainMenuManager menu
        && menu.viewTab.GetCurrentTabId() == "home";

    /// <summary>Visible button that leads out of a battle. Null if there is none.</summary>
    public static Button? ExitButton => FirstSeen(
        Scenes.Find<PopupPauseManager>()?.buttonHome, Scenes.Find<PopupWinManager>()?.buttonHome, Scenes.Find<PopupLoseManager>()?.buttonHome,
        Scenes.Find<PopupRevive>()?.buttonClose);

    /// <summary>True if the button is enabled and nothing covers its centre.</summary>
    public static bool IsSeen(Button button) =>
        button.IsActiveAndEnabled && Ui.TopmostAt(button.Object.Rect!.ScreenPosition) is { } top && top.GetInParents<Button>() == button;

    public static Button? FirstSeen(params ReadOnlySpan<Button?> buttons)
    {
        foreach (var button in buttons)
            if (button is not null && IsSeen(button)) return button;
        return null;
    }

    /// <summary>Describes the frontmost view and what handles the back key.</summary>
    public static string DescribeLocation()
    {
        var path = "";
        for (var current = Ui.TopmostAt(Ui.ScreenCenter); current is not null; current = current.Parent) path = $"/{current.Name}{path}";
        return $"{Scenes.Current.Name}, where {path} is on top and {BackManager.Topmost?.GetType().Name ?? "nothing"} handles the back key";
    }

    public void Tap(Button button)
    {
        record($"taps {button.Object.Parent?.Name}/{button.Object.Name}");
        TapAt(button.Object.Rect!.ScreenPosition);
    }

    public void Tap(Vector2 position)
    {
        record($"taps {position}");
        TapAt(position);
    }

    public void Press(string key)
    {
        record($"presses {key}");
        Input.FeedKey(key, down: true);
        frame(FrameSeconds);
        Input.FeedKey(key, down: false);
    }

    public void Release()
    {
        if (Input.TouchCount == 0) return;
        Input.FeedTouch(0, TouchPhase.Ended, Input.Touches[0].Position);
        frame(FrameSeconds);
    }

    /// <summary>Goes to the menu's home tab. Returns false if that fails.</summary>
    public bool GoHome(Func<bool>? giveUp = null)
    {
        Release();
        for (var press = 0; press < MaxPresses; press++)
        {
            if (IsHome) return true;
            if (giveUp?.Invoke() == true) return false;
            if (ExitButton is { } exit) Tap(exit);
            else Press(Input.BackKey);
            for (var i = 0; i < 60; i++) frame(FrameSeconds);
        }
        return IsHome;
    }

    private void TapAt(Vector2 position)
    {
        Release();
        Input.FeedTouch(0, TouchPhase.Began, position);
        frame(FrameSeconds);
        Input.FeedTouch(0, TouchPhase.Ended, position);
        frame(FrameSeconds);
    }
}
