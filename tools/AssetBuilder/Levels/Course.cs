namespace Vantoria.AssetBuilder.Levels;

/// <summary>A number that changes along the campaign: written for some levels, as in "1,13 3,14", and in between on a straight line.</summary>
public sealed class Course(float usual, float least, float most)
{
    private readonly SortedDictionary<int, float> values = [];

    public float At(int level)
    {
        if (values.Count == 0) return usual;
        var below = values.LastOrDefault(x => x.Key <= level, values.First());
        var above = values.FirstOrDefault(x => x.Key >= level, values.Last());
        return above.Key == below.Key ? above.Value : float.Lerp(below.Value, above.Value, (level - below.Key) / (float)(above.Key - below.Key));
    }

    public void Read(string name, Words words)
    {
        foreach (var point in words.Points())
            values[(int)point.X] = point.Y >= least && point.Y <= most ? point.Y
                : throw new SlipException($"\"{name}\" should be {least} to {most}, on level {point.X} it is {point.Y}.");
        words.End();
    }
}
