namespace Vantoria.Battle;

/// <summary>Moves the ship by the same distance as the finger, not to the finger itself.</summary>
public sealed class PlayerShipInput : Component
{
    private Vector2 lastTouchWorldPos;
    private Vector2 currentTouchWorldPos;

    /// <summary>True if the finger was over the UI in the last frame with a touch.</summary>
    private bool lastOverUI;

    public required ShipMovement shipMovement;

    /// <summary>Size of the area around the ship's centre that must stay inside the play area.</summary>
    public required Vector2 shipSize;

    // Treat a finger that is already down as a new touch, so that the ship does not jump.
    protected override void OnEnabled() => OnTouchDown();

    protected override void OnUpdate()
    {
        if (Ui.IsTouchOver)
        {
            lastOverUI = true;
            return;
        }
        if (Input.TouchCount == 0) return;
        // The mouse cursor would cover the ship exactly where it can be hit.
        Input.HidesCursor = FirstTouch.IsHeld;
        // Treat a finger that slides off a button as a new touch. Otherwise, the ship would jump.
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
