using System.Globalization;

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
    private bool isSuperShown;

    public required ProgressBar progressor;
    public required Label textBulletLevel;

    public void SetShipAttribute(ObjectAttribute newShipAttribute)
    {
        if (actionOnBulletLevelChanged is not null) shipAttribute?.ListAttribute.UnbindBoth(AttributeId.BulletLevel, actionOnBulletLevelChanged);
        shipAttribute = newShipAttribute;
        actionOnBulletLevelChanged = newShipAttribute.ListAttribute.BindBoth(AttributeId.BulletLevel, Show);
    }

    private Attribute? BulletLevel => shipAttribute?.ListAttribute.GetAttribute(AttributeId.BulletLevel);

    private bool IsSuper => BulletLevel?.OverrideFillValue is not null;

    protected override void OnWake() => (progressor.Value, textBulletLevel.Text) = (1f, "1");

    protected override void OnUpdate()
    {
        // A super power does not change the gun level of a ship that has already reached level 15, so the callback is not called.
        if (IsSuper != isSuperShown && BulletLevel is { } level) Show(level.FillValue, level.Value);
    }

    private void Show(float level, float max)
    {
        level = MathF.Min(level, max);
        (progressor.Max, progressor.Value) = (max, level);
        isSuperShown = IsSuper;
        textBulletLevel.Text = isSuperShown ? "S" : level == max ? "M" : level.ToString(CultureInfo.InvariantCulture);
    }
}

/// <summary>Icon of the slow-time booster. Lit while the game runs in slow motion.</summary>
public sealed class SlowTimeUI : Component
{
    private Color slowColor, normalColor;

    public required Image imageIcon;

    protected override void OnStart()
    {
        if (!GlobalVariable.Battle.IsEquipSlowTime) Object.Active = false;
        (slowColor, normalColor) = (imageIcon.Color.WithAlpha(1f), imageIcon.Color.WithAlpha(0.5f));
    }

    protected override void OnUpdate() =>
        imageIcon.Color = TimeScaleController.Existing is not { timePausing: true } && Time.Scale < 1f ? slowColor : normalColor;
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
