namespace Vantoria.UI;

/// <summary>Buttons for the bomb and the shield. Shown only while the player does not touch the screen to steer the ship.</summary>
public sealed class ShipUI_UseableItemManager : Component
{
    private bool displayButtonBoom;
    private bool displayButtonShield;

    public required Button buttonBoom;
    public required Button buttonShield;

    private static SceneObject Ship => PlayerShipSingleton.GetShipObject(0)!;

    protected override void OnWake()
    {
        buttonBoom.Clicked.AddListener(ButtonBoom_OnClick);
        buttonShield.Clicked.AddListener(ButtonShield_OnClick);
    }

    protected override void OnStart()
    {
        var equipped = GlobalVariable.Battle.GetListItemEquipped();
        displayButtonBoom = equipped.Contains(GameItemIdCommon.boom);
        displayButtonShield = equipped.Contains(GameItemIdCommon.shieldHp);
        ShowAvailable();
    }

    protected override void OnUpdate()
    {
        if (FirstTouch.IsUp) ShowAvailable();
        else if (FirstTouch.IsDown && !PointerOverUIChecker.IsOverUI()) Show(false, false);
    }

    private void ShowAvailable() => Show(displayButtonBoom, displayButtonShield);

    private void Show(bool boom, bool shield)
    {
        buttonBoom.Object.Active = boom;
        buttonShield.Object.Active = shield;
    }

    private void ButtonBoom_OnClick()
    {
        Log.Info("Boom click");
        displayButtonBoom = buttonBoom.Object.Active = false;
        BoomItem.Explosion(Ship);
    }

    private void ButtonShield_OnClick()
    {
        Log.Info("Shield click");
        displayButtonShield = buttonShield.Object.Active = false;
        // A shield from a pickup may already be active. Don't restart it.
        if (Ship.GetComponentManaged<ShieldWithHP>() is { IsRunning: false } shield) shield.StartBoost();
    }
}
