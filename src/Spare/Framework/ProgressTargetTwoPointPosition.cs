namespace Nimbrel.UI.UiKitExtra;

/// <summary>Moves a UI element between two positions as a progress bar fills.</summary>
public sealed class ProgressTargetAnchoredPosition : ProgressTargetOfBar
{
    public Vector2 posA;
    public Vector2 posB;

    public override void UpdateTarget(ProgressBar bar) =>
        Object.Require<UiRect>().AnchoredPosition = Vector2.Lerp(posA, posB, Math.Clamp(GetFraction(bar), 0f, 1f));
}

/// <summary>Moves an object between the positions of two others as a progress bar fills.</summary>
public sealed class ProgressTargetTwoPointPosition : ProgressTargetOfBar
{
    public required Transform pointA;
    public required Transform pointB;

    public override void UpdateTarget(ProgressBar bar) =>
        Transform.Position = Vector2.Lerp(pointA.Position, pointB.Position, Math.Clamp(GetFraction(bar), 0f, 1f));
}

public sealed class ProgressTargetImage_ChangeColor : ProgressTargetCells
{
    public Color colorFill = Color.White;
    public Color colorEmpty = Color.Black;

    private protected override void Show(Image cell, bool isFilled) => cell.Color = isFilled ? colorFill : colorEmpty;
}
