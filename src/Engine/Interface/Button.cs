using System.Numerics;

namespace Nimbrel.Engine;

public enum ButtonState { Normal, Pressed, Disabled }

/// <summary>Colours that tint a button's image in each state.</summary>
public sealed record ButtonColors
{
    public Color Normal { get; init; } = Color.White;
    public Color Pressed { get; init; } = new(0.93f, 0.93f, 0.95f);
    public Color Selected { get; init; } = Color.White;
    public Color Disabled { get; init; } = new(0.5f, 0.53f, 0.62f);
}

/// <summary>Sprites that a button shows in each state. Null keeps the image's own sprite.</summary>
public sealed record ButtonSprites
{
    public Sprite? Pressed { get; init; }
    public Sprite? Selected { get; init; }
    public Sprite? Disabled { get; init; }
}

/// <summary>A button that shrinks while it is pressed. Hiding or disabling it cancels the press.</summary>
public class Button : Component, IPressable, IClickable, ITouchable
{
    private const float PressSeconds = 0.07f;
    private const float ReleaseSeconds = 0.18f;

    private Press? press;
    private Tween? scaleTween;
    private Vector2 originalScale;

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

    /// <summary>The image that shows the button's state. By default, the one on the same object.</summary>
    public Image? Image { get => field ??= HasObject ? Get<Image>() : null; set; }

    /// <summary>Scale of the button while it is pressed. 1 disables the effect.</summary>
    public float PressedScale { get; set; } = 0.93f;

    /// <summary>True to accept a click that quickly follows one on another button, which must also set this. Unsafe for purchases.</summary>
    public bool AcceptsSecondClick { get; set; }

    /// <summary>Seconds for which the button ignores presses after it appears, and after each press that it has ignored.</summary>
    public double InputDelaySeconds { get; set; }

    public ButtonColors? Colors { get; set; } = new();

    public ButtonSprites? Sprites { get; set; }

    public ButtonState State => !Interactable ? ButtonState.Disabled : press is { IsOver: true } ? ButtonState.Pressed : ButtonState.Normal;

    /// <summary>Value of <see cref="TouchRouter.SeenSeconds"/> when the button appeared and its input delay began.</summary>
    internal double SeenSince { get; private set; }

    bool ITouchable.BlocksTouches => true;

    /// <summary>Clicks the button, unless it is disabled or inactive.</summary>
    public virtual void Click()
    {
        if (IsActiveAndEnabled && Interactable) Clicked.InvokeSafely(this);
    }

    /// <summary>Updates the button's appearance. Called whenever its state changes.</summary>
    protected virtual void ShowState(ButtonState state)
    {
        if (Image is { } image)
        {
            if (Colors is { } colors)
                image.Shade = state switch { ButtonState.Pressed => colors.Pressed, ButtonState.Disabled => colors.Disabled, _ => colors.Normal };
            if (Sprites is { } sprites)
                image.OverrideSprite = state switch { ButtonState.Pressed => sprites.Pressed, ButtonState.Disabled => sprites.Disabled, _ => null };
        }
        AnimateScale(state == ButtonState.Pressed);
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
        if (scaleTween is null) return;
        scaleTween.Kill();
        scaleTween = null;
        Transform.LocalScale = originalScale;
    }

    private void AnimateScale(bool down)
    {
        if (PressedScale == 1f || !down && scaleTween is null) return;
        // During the release animation, the current scale is not the original one, so do not store it then.
        if (scaleTween is not { IsActive: true } && down) originalScale = Transform.LocalScale;
        scaleTween?.Kill();
        scaleTween = Tweens.To(this, static x => x.Transform.LocalScale, static (x, v) => x.Transform.LocalScale = v,
                down ? originalScale * PressedScale : originalScale, down ? PressSeconds : ReleaseSeconds)
            .SetEase(down ? Ease.OutQuad : Ease.OutBack).SetUnscaled();
        if (!down) scaleTween.OnComplete(() => scaleTween = null);
    }
}
