using System.Collections;

namespace Vantoria.Battle;

/// <summary>Special attack of the fourth ship: two shadows cross the screen while firing.</summary>
public sealed class Ship4_EvolutionCombat_ShipShadow : ShipSpecialCombat
{
    private const float SpreadDuration = 0.35f, SweepDuration = 5f, EdgeMargin = 0.5f;

    /// <summary>Parent of the shadows, slightly ahead of the ship.</summary>
    public required SceneObject row;

    public required Ship4Shadow shipShadowLeft;
    public required Ship4Shadow shipShadowRight;

    protected override void OnUpdate()
    {
        if (IsAttacking) PlaceRow();
    }

    protected override IEnumerator MainCombatTimeline()
    {
        PlaceRow();
        foreach (var shadow in Shadows())
        {
            shadow.SetActiveCombat(false);
            shadow.Transform.Position = Transform.Position;
        }
        row.Active = true;
        var side = ScreenInWorld.Instance.BoxSizeInWorld.X * 0.5f - EdgeMargin;
        shipShadowLeft.DoLocalMoveX(-side, SpreadDuration).SetEase(Ease.OutSine);
        shipShadowRight.DoLocalMoveX(side, SpreadDuration).SetEase(Ease.OutSine);
        while (IsAnyMoving()) yield return null;

        foreach (var shadow in Shadows()) shadow.SetActiveCombat(true);
        shipShadowLeft.DoLocalMoveX(side, SweepDuration).SetEase(Ease.Linear);
        shipShadowRight.DoLocalMoveX(-side, SweepDuration).SetEase(Ease.Linear);
        while (IsAnyMoving()) yield return null;

        foreach (var shadow in Shadows()) shadow.MoveToTarget(Transform);
        while (IsAnyMoving()) yield return null;
        row.Active = false;
    }

    protected override void CleanUp()
    {
        foreach (var shadow in Shadows())
        {
            shadow.StopAllMove();
            shadow.SetActiveCombat(false);
        }
        row.Active = false;
    }

    private ReadOnlySpan<Ship4Shadow> Shadows() => new[] { shipShadowLeft, shipShadowRight };

    private bool IsAnyMoving() => shipShadowLeft.IsMoving || shipShadowRight.IsMoving;

    private void PlaceRow() => row.Transform.Position = new Vector2(0f, Transform.Position.Y + 1f);
}
