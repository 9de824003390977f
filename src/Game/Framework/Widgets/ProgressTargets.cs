namespace Nimbrel.UI.UiKitExtra;

/// <summary>Whether to display the completed or the remaining part of a progress bar.</summary>
public enum TargetProgress { Progress, InverseProgress }

/// <summary>Base class of objects that display either the completed or the remaining part of a progress bar.</summary>
public abstract class ProgressTargetOfBar : ProgressTarget
{
    public TargetProgress targetProgress;

    private protected float GetFraction(ProgressBar bar) => targetProgress == TargetProgress.InverseProgress ? bar.InverseProgress : bar.Progress;

    /// <summary>Returns the number of lit elements. At least one is lit once the progress reaches 1%.</summary>
    private protected int CountLit(ProgressBar bar, float total)
    {
        var fraction = GetFraction(bar);
        if (fraction < 0.01f) return 0;
        // The offset compensates for rounding errors: 0.53f * 100 is slightly less than 53.
        return fraction > 0.99f ? (int)total : Math.Max(1, (int)(fraction * total + 0.0001f));
    }
}

/// <summary>Activates some of the objects in a list, in proportion to the progress.</summary>
public sealed class ProgressTargetEnableDisableSceneObject : ProgressTargetOfBar
{
    public List<SceneObject> listSceneObject = [];

    public override void UpdateTarget(ProgressBar bar)
    {
        var count = CountLit(bar, listSceneObject.Count);
        for (var i = 0; i < listSceneObject.Count; i++) listSceneObject[i].Active = i < count;
    }
}

/// <summary>A row of cells, one for each step of the bar.</summary>
public abstract class ProgressTargetCells : ProgressTargetOfBar
{
    public List<Image> listImage = [];

    public override void UpdateTarget(ProgressBar bar)
    {
        var range = bar.Max - bar.Min;
        var count = CountLit(bar, range);
        for (var i = 0; i < listImage.Count; i++)
        {
            Show(listImage[i], isFilled: i < count);
            listImage[i].Object.Active = i < range;
        }
    }

    private protected abstract void Show(Image cell, bool isFilled);
}

public sealed class ProgressTargetImage_ChangeSprite : ProgressTargetCells
{
    public required Sprite spriteFill;
    public required Sprite spriteEmpty;

    private protected override void Show(Image cell, bool isFilled) => cell.Sprite = isFilled ? spriteFill : spriteEmpty;
}
