using Nimbrel.UI;

namespace Vantoria.UI;

/// <summary>Something on the screen that answers the back key.</summary>
public interface IBackable
{
    void Back();
}

/// <summary>Gives the back key to whatever the player sees on top in the middle of the screen; one press reaches one object.</summary>
public sealed class BackManager : Singleton<BackManager>
{
    /// <summary>Who would answer the back key now; none when the topmost element in the middle belongs to nobody who does.</summary>
    public static IBackable? Topmost => Ui.TopmostAt(Ui.ScreenCenter)?.GetInParents<IBackable>();

    public static void AutoCreate()
    {
        if (InstanceOrNull is null) Scenes.Persistent.Add(new SceneObject("Back Manager") { new BackManager() });
    }

    protected override void OnUpdate()
    {
        if (Input.IsKeyDown(Input.BackKey)) Topmost?.Back();
    }
}

/// <summary>The back key does what a tap on this button does, when the button can be tapped.</summary>
public sealed class BackableTriggerButtonBack : Component, IBackable
{
    private const float PressSeconds = 0.1f;

    public required Button buttonBack { get; init; }

    public void Back() => buttonBack.Click();

    /// <summary>Lets the button move as if it were tapped.</summary>
    public void RunUIButtonEffectIfAvailable()
    {
        if (buttonBack.Get<ButtonClickEffect_Scale>() is not { } effect) return;
        effect.ShowPressed();
        NimbrelRx.RunActionDelayUnscaledTime(effect.ShowReleased, PressSeconds);
    }
}

/// <summary>Nothing answers the back key: neither this nor what lies below.</summary>
public sealed class IgnoresBackKey : Component, IBackable
{
    public void Back() { }
}

/// <summary>The back key runs these actions.</summary>
public sealed class BackableCallMethod : Component, IBackable
{
    public Listeners backMethod { get; init; } = new();

    public void Back() => backMethod.Invoke();
}
