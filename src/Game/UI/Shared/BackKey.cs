using Nimbrel.UI;

namespace Vantoria.UI;

/// <summary>A view that handles the back key.</summary>
public interface IBackable
{
    void Back();
}

/// <summary>Passes the back key to the view that is frontmost at the centre of the screen.</summary>
public sealed class BackManager : Singleton<BackManager>
{
    /// <summary>The object that would handle the back key now. Null if there is none.</summary>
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

/// <summary>Makes the back key click this button, if it can be clicked.</summary>
public sealed class BackableTriggerButtonBack : Component, IBackable
{
    private const float PressSeconds = 0.1f;

    public required Button buttonBack { get; init; }

    public void Back() => buttonBack.Click();

    /// <summary>Plays the button's press animation without clicking it.</summary>
    public void RunUIButtonEffectIfAvailable()
    {
        if (buttonBack.Get<ButtonClickEffect_Scale>() is not { } effect) return;
        effect.ShowPressed();
        NimbrelRx.RunActionDelayUnscaledTime(effect.ShowReleased, PressSeconds);
    }
}

/// <summary>Blocks the back key for this view and all views behind it.</summary>
public sealed class IgnoresBackKey : Component, IBackable
{
    public void Back() { }
}

/// <summary>Calls <see cref="backMethod"/> when the back key is pressed.</summary>
public sealed class BackableCallMethod : Component, IBackable
{
    public Listeners backMethod { get; init; } = new();

    public void Back() => backMethod.Invoke();
}
