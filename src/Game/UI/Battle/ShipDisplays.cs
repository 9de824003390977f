using System.Globalization;
using Nimbrel.SaveGameSystem;

namespace Vantoria.UI;

/// <summary>Shows how many lives the ship has.</summary>
public sealed class ShipLifeUI : Component, IShipDisplay
{
    private ObjectAttribute? shipAttribute;
    private Action<float>? actionOnLifeChanged;

    public required Label textLife;

    public void SetShipAttribute(ObjectAttribute newShipAttribute)
    {
        if (actionOnLifeChanged is not null) shipAttribute?.ListAttribute.UnbindValue(AttributeId.Life, actionOnLifeChanged);
        shipAttribute = newShipAttribute;
        actionOnLifeChanged = newShipAttribute.ListAttribute.BindValue(
            AttributeId.Life, life => textLife.Text = life.ToString(CultureInfo.InvariantCulture));
    }

    protected override void OnWake() => textLife.Text = "1";
}

/// <summary>Shows the current gun level and the highest one that the ship can reach.</summary>
public sealed class ShipBulletLevelUI : Component, IShipDisplay
{
    private ObjectAttribute? shipAttribute;
    private Action<float, float>? actionOnBulletLevelChanged;

    public required ProgressBar progressor;
    public required Label textBulletLevel;

    public void SetShipAttribute(ObjectAttribute newShipAttribute)
    {
        if (actionOnBulletLevelChanged is not null) shipAttribute?.ListAttribute.UnbindBoth(AttributeId.BulletLevel, actionOnBulletLevelChanged);
        shipAttribute = newShipAttribute;
        actionOnBulletLevelChanged = newShipAttribute.ListAttribute.BindBoth(AttributeId.BulletLevel, Show);
    }

    protected override void OnWake() => (progressor.Value, textBulletLevel.Text) = (1f, "1");

    private void Show(float level, float max)
    {
        level = MathF.Min(level, max);
        (progressor.Max, progressor.Value) = (max, level);
        var isSuper = shipAttribute?.ListAttribute.GetAttribute(AttributeId.BulletLevel)?.OverrideFillValue is not null;
        textBulletLevel.Text = isSuper ? "S" : level == max ? "M" : level.ToString(CultureInfo.InvariantCulture);
    }
}

/// <summary>Icon of the slow-time booster. Lit while the game runs in slow motion.</summary>
public sealed class SlowTimeUI : Component, IShipDisplay
{
    private const float HintSeconds = 2.5f, FadeSeconds = 0.25f;

    private Color slowColor, normalColor;
    private SlowTimeWhenTouchUp? booster;

    /// <summary>Unscaled seconds since the booster first started. Null before that.</summary>
    private float? secondsSinceFirstUse;

    public required Image imageIcon;

    /// <summary>Hint on how to use the booster. Shown once, in the first battle with the booster.</summary>
    public required UiGroup how;

    protected override void OnStart()
    {
        if (!GlobalVariable.Battle.IsEquipSlowTime) Object.Active = false;
        (slowColor, normalColor) = (imageIcon.Color.WithAlpha(1f), imageIcon.Color.WithAlpha(0.5f));
    }

    public void SetShipAttribute(ObjectAttribute newShipAttribute) => booster = newShipAttribute.Object.GetComponentManaged<SlowTimeWhenTouchUp>();

    protected override void OnUpdate()
    {
        if (TimeScaleController.Existing is { timePausing: true })
        {
            imageIcon.Color = normalColor;
            return;
        }
        imageIcon.Color = Time.Scale < 1f ? slowColor : normalColor;
        if (secondsSinceFirstUse is null && booster is not { IsRunning: true }) return;
        if (secondsSinceFirstUse is null)
        {
            var isHintShown = SaveGame.Default["slow_time"]["hint_shown"];
            secondsSinceFirstUse = isHintShown.BoolValue ? HintSeconds : 0f;
            isHintShown.BoolValue = true;
        }
        secondsSinceFirstUse += Time.UnscaledDelta;
        how.Alpha = Math.Clamp(MathF.Min(secondsSinceFirstUse.Value, HintSeconds - secondsSinceFirstUse.Value) / FadeSeconds, 0f, 1f);
    }
}

/// <summary>Clicks the pause button when the back key is pressed, unless an open view handles the key.</summary>
public sealed class ButtonPauseInGame : Component
{
    public required Button buttonPause;

    protected override void OnUpdate()
    {
        if (!Input.IsKeyDown(Input.BackKey) || BackManager.Topmost is not null) return;
        if (TimeScaleController.Existing is not { timePausing: true }) buttonPause.Click();
    }
}
