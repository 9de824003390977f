using System.Numerics;

namespace Nimbrel.Engine;

public enum ButtonState { Normal, Pressed, Disabled }

/// <summary>What a button multiplies onto its picture's colour.</summary>
public sealed record ButtonColors
{
    public Color Normal { get; init; } = Color.White;
    public Color Pressed { get; init; } = new(0.93f, 0.93f, 0.95f);
    public Color Selected { get; init; } = Color.White;
    public Color Disabled { get; init; } = new(0.5f, 0.53f, 0.62f);
}

/// <summary>The pictures that a button shows in place of its own; where one is missing it keeps its own.</summary>
public sealed record ButtonSprites
{
    public Sprite? Pressed { get; init; }
    public Sprite? Selected { get; init; }
    public Sprite? Disabled { get; init; }
}

/// <summary>Something to tap. It gives way under the finger, and forgets a press when it is hidden, disabled or destroyed meanwhile.</summary>
public class Button : Component, IPressable, IClickable, ITouchable
{
    private const float PressSeconds = 0.07f;
    private const float ReleaseSeconds = 0.18f;

    private Press? press;
    private Tween? scaling;
    private Vector2 restScale;

    public Listeners Clicked { get; } = new();

    public bool Interactable
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            if (!value) press = null;
            if (HasObject && IsActiveAndEnabled) ShowState(State);
        }
    } = true;

    /// <summary>The picture that shows the button's state; the one on the same object when none is set.</summary>
    public Image? Image { get => field ??= HasObject ? Get<Image>() : null; set; }

    /// <summary>How far the button shrinks under the finger; 1 leaves its scale alone.</summary>
    public float PressedScale { get; set; } = 0.93f;

    /// <summary>
    /// May be pressed at once where a click on another such button has brought it, as with rewards that move up in a list. Never for what costs
    /// something: otherwise the second click of a double click presses nothing that the first one has brought.
    /// </summary>
    public bool AcceptsSecondClick { get; set; }

    /// <summary>
    /// Seconds during which the button ignores presses after it has appeared, or after it was uncovered by a press in its place. Each press in its
    /// place that it ignores starts them again. For what costs real money: a player who clicks through a row of popups must not end up there.
    /// </summary>
    public double InputDelaySeconds { get; set; }

    public ButtonColors? Colors { get; set; } = new();

    public ButtonSprites? Sprites { get; set; }

    public ButtonState State => !Interactable ? ButtonState.Disabled : press is { IsOver: true } ? ButtonState.Pressed : ButtonState.Normal;

    /// <summary>When the button appeared, in <see cref="TouchRouter.SeenSeconds"/>.</summary>
    internal double SeenSince { get; private set; }

    bool ITouchable.BlocksTouches => true;

    /// <summary>Does what a tap does, when the button can be tapped.</summary>
    public virtual void Click()
    {
        if (IsActiveAndEnabled && Interactable) Clicked.InvokeSafely(this);
    }

    /// <summary>Shows the button as it now is. Called at every change of its state.</summary>
    protected virtual void ShowState(ButtonState state)
    {
        if (Image is { } image)
        {
            if (Colors is { } colors)
                image.Shade = state switch { ButtonState.Pressed => colors.Pressed, ButtonState.Disabled => colors.Disabled, _ => colors.Normal };
            if (Sprites is { } sprites)
                image.OverrideSprite = state switch { ButtonState.Pressed => sprites.Pressed, ButtonState.Disabled => sprites.Disabled, _ => null };
        }
        Scale(state == ButtonState.Pressed);
    }

    public virtual void OnPress(Press press)
    {
        if (!Interactable) return;
        this.press = press;
        ShowState(State);
    }

    public virtual void OnSlide(Press press)
    {
        if (this.press == press) ShowState(State);
    }

    public virtual void OnRelease(Press press)
    {
        if (this.press != press) return;
        this.press = null;
        ShowState(State);
    }

    public virtual void OnClick(Press press) => Click();

    protected internal override void OnWake() => Object.RequireRect();

    protected internal override void OnEnabled()
    {
        SeenSince = TouchRouter.SeenSeconds;
        ShowState(State);
    }

    protected internal override void OnDisabled()
    {
        press = null;
        if (scaling is null) return;
        scaling.Kill();
        scaling = null;
        Transform.LocalScale = restScale;
    }

    private void Scale(bool down)
    {
        if (PressedScale == 1f || !down && scaling is null) return;
        // A press in the middle of a release still springs back to where the button rested.
        if (scaling is not { IsActive: true } && down) restScale = Transform.LocalScale;
        scaling?.Kill();
        scaling = Tweens.To(this, static x => x.Transform.LocalScale, static (x, v) => x.Transform.LocalScale = v,
                down ? restScale * PressedScale : restScale, down ? PressSeconds : ReleaseSeconds)
            .SetEase(down ? Ease.OutQuad : Ease.OutBack).SetUnscaled();
        if (!down) scaling.OnComplete(() => scaling = null);
    }
}
