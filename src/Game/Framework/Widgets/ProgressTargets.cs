namespace Nimbrel.UI.UiKitExtra;

/// <summary>Which end of a progress bar something follows.</summary>
public enum TargetProgress { Progress, InverseProgress }

/// <summary>What follows a progress bar, or what is left of it.</summary>
public abstract class ProgressTargetOfBar : ProgressTarget
{
    public TargetProgress targetProgress;

    private protected float Part(ProgressBar bar) => targetProgress == TargetProgress.InverseProgress ? bar.InverseProgress : bar.Progress;

    /// <summary>How many of a row of things are lit; as soon as there is any progress, one is.</summary>
    private protected int CountLit(ProgressBar bar, float all)
    {
        var part = Part(bar);
        if (part < 0.01f) return 0;
        // Three fifths of five are three, although 0.6 may lie a hair below it.
        return part > 0.99f ? (int)all : Math.Max(1, (int)(part * all + 0.0001f));
    }
}

/// <summary>Shows as many things of a row as there is progress.</summary>
public sealed class ProgressTargetEnableDisableSceneObject : ProgressTargetOfBar
{
    public List<SceneObject> listSceneObject = [];

    public override void UpdateTarget(ProgressBar bar)
    {
        var count = CountLit(bar, listSceneObject.Count);
        for (var i = 0; i < listSceneObject.Count; i++) listSceneObject[i].Active = i < count;
    }
}

/// <summary>A row of cells, one for each step of the bar; the ones beyond its range are hidden.</summary>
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
