namespace Vantoria.Battle;

/// <summary>The ship moves as the finger does, wherever that touches, and never leaves the play area.</summary>
public sealed class PlayerShipInput : Component
{
    private Vector2 lastTouchWorldPos;
    private Vector2 currentTouchWorldPos;

    /// <summary>The finger was over a button when it was last looked at.</summary>
    private bool lastOverUI;

    public required ShipMovement shipMovement;

    /// <summary>What of the ship must stay in the play area.</summary>
    public required Vector2 shipSize;

    // Switched on under a resting finger, the ship stays where it is.
    protected override void OnEnabled() => OnTouchDown();

    protected override void OnUpdate()
    {
        if (Ui.IsTouchOver)
        {
            lastOverUI = true;
            return;
        }
        if (Input.TouchCount == 0) return;
        // The arrow would lie on the ship, just where shots hit.
        Input.HidesCursor = FirstTouch.IsHeld;
        // A finger that slides off a button begins anew, so the ship does not jump.
        if (FirstTouch.IsDown || lastOverUI) OnTouchDown();
        else OnTouchMove();
        lastOverUI = false;
    }

    private void OnTouchDown() => lastTouchWorldPos = currentTouchWorldPos = GetCurrentTouchWorldPosition();

    private void OnTouchMove()
    {
        currentTouchWorldPos = GetCurrentTouchWorldPosition();
        MoveShip();
        lastTouchWorldPos = currentTouchWorldPos;
    }

    private void MoveShip()
    {
        var target = shipMovement.CurrentPosition + (currentTouchWorldPos - lastTouchWorldPos);
        shipMovement.MoveToPos(ScreenInWorld.Instance.ClampPosInScreen(target, shipSize));
    }

    private static Vector2 GetCurrentTouchWorldPosition()
    {
        var point = Input.TouchCount > 0 ? Input.Touches[0].Position : Input.Pointer;
        return (CameraController.Instance?.Camera ?? Camera.Main)?.ScreenToWorld(point) ?? Vector2.Zero;
    }
}
