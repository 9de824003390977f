namespace Vantoria.AssetBuilder.Levels;

/// <summary>A value that is interpolated between levels. Written as "level,value": "1,13 3,15" means 14 on level 2.</summary>
public sealed class LevelValue(float defaultValue, float min, float max)
{
    private readonly SortedDictionary<int, float> values = [];

    public float At(int level)
    {
        if (values.Count == 0) return defaultValue;
        var below = values.LastOrDefault(x => x.Key <= level, values.First());
        var above = values.FirstOrDefault(x => x.Key >= level, values.Last());
        return above.Key == below.Key ? above.Value : float.Lerp(below.Value, above.Value, (level - below.Key) / (float)(above.Key - below.Key));
    }

    public void Read(string name, WordReader words)
    {
        foreach (var point in words.Points())
            values[(int)point.X] = point.Y >= min && point.Y <= max ? point.Y
                : throw new LevelSyntaxException($"\"{name}\" must be {min} to {max}, but is {point.Y} on level {point.X}.");
        words.End();
    }
}
