using System.Text.Json.Nodes;

namespace Vantoria.AssetBuilder.Levels;

/// <summary>Converts the level files to battle data for each wave.</summary>
public sealed class BattleDataStep() : Step("BattleData")
{
    protected override IEnumerable<string> Inputs(string source) => LevelFiles.Inputs(source);

    protected override void Build(string source, string into)
    {
        var files = LevelFiles.Read(source);
        if (files.Faults.Count > 0) throw new AggregateException(files.Faults);
        foreach (var level in files.Levels.Concat(files.Battles))
            foreach (var (i, wave) in level.Waves.Index())
            {
                var (name, hitPoints) = (level.FileOfWave(i + 1), files.HitPointsAt(level.Number) * level.ToughIn(i));
                Write("MoveData", name, wave.Enemies.Select(WaveRecords.Move));
                Write("StatData", name, wave.Enemies.Select(enemy => WaveRecords.Stat(enemy, hitPoints)));
                Write("CombatData", name, wave.Enemies.Select(WaveRecords.Combat));
                Save("WaveTemplate", name, WaveRecords.Template(level, i + 1, hitPoints).ToJsonString());
            }

        void Write(string folder, string name, IEnumerable<JsonObject> records) =>
            Save(folder, name, $"[\n{string.Join(",\n", records.Select(x => x.ToJsonString()))}\n]");

        void Save(string folder, string name, string text)
        {
            Directory.CreateDirectory(Path.Combine(into, folder));
            File.WriteAllText(Path.Combine(into, folder, name + ".json"), text);
        }
    }
}

/// <summary>Copies the tables, and generates the table of the campaign's waves from the level files.</summary>
public sealed class DatabaseStep() : CopyStep("Database")
{
    protected override IEnumerable<string> Inputs(string source) => base.Inputs(source).Union(LevelFiles.Inputs(source));

    protected override void Build(string source, string into)
    {
        base.Build(source, into);
        var tables = FilesBelow(source, Name).ToList();
        var faults = tables.SelectMany(TableCheck.FindOddRows).Concat(TableCheck.FindUnknownWords(tables)).ToList();
        if (faults.Count > 0) throw new AggregateException(faults);
        // Ignore mistakes in the level files here, because BattleDataStep reports them.
        var files = LevelFiles.Read(source);
        var rows =
            from level in files.Levels
            from wave in Enumerable.Range(1, level.Waves.Count)
            let name = level.FileOfWave(wave)
            select $"{{\"level\": {level.Number}, \"wave\": {wave}, "
                + string.Join(", ", new[] { "moveData", "statData", "combatData", "waveTemplate" }.Select(x => $"\"{x}\": \"{name}\"")) + "}";
        File.WriteAllText(Path.Combine(into, "Campaign Battle Table.json"), $"[\n{string.Join(",\n", rows)}\n]");
    }
}
