using System.Text.Json;
using System.Text.Json.Serialization;

namespace GameDataTable;

/// <summary>Reads the stats file of a wave, a JSON array with one element per enemy.</summary>
public static class EnemyStatDataParser
{
    public static List<EnemyStatData> CreateListStatDataFromJson(string json) =>
        [.. Resources.ParseJson(json).EnumerateArray().Select(DeserializeStatData)];

    public static EnemyStatData DeserializeStatData(JsonElement json)
    {
        var stat = new EnemyStatData();
        if (json.TryGetProperty("id", out var id)) stat.id = id.ToString();
        if (json.TryGetProperty("hp", out var hp)) stat.hp = hp.GetSingle();
        if (json.TryGetProperty("point", out var point)) stat.point = point.GetInt32();
        if (json.TryGetProperty("dropData", out var drop)) stat.dropData = DeserializeDropData(drop);
        return stat;
    }

    public static EnemyDropData? DeserializeDropData(JsonElement json)
    {
        var type = json.TryGetProperty("dropDataType", out var number) ? (EnemyDropDataType)number.GetInt32() : EnemyDropDataType.Classic;
        switch (type)
        {
            case EnemyDropDataType.Classic: return json.Deserialize(BattleDataJson.Default.EnemyDropDataClassic);
            case EnemyDropDataType.BossClassic: return json.Deserialize(BattleDataJson.Default.EnemyDropDataBossClassic);
            case EnemyDropDataType.Null:
                Log.Error("DropDataType null: " + json.GetRawText());
                return null;
            default:
                Log.Error("Chưa code loại dropDataType này: " + type);
                return null;
        }
    }
}

/// <summary>Reads the movement file of a wave. An unknown movement type becomes null.</summary>
public static class EnemyMoveDataParser
{
    public static List<EnemyMoveData?> CreateListMoveDataFromJson(string json)
    {
        var list = new List<EnemyMoveData?>();
        foreach (var element in Resources.ParseJson(json).EnumerateArray())
        {
            if (element.TryGetProperty("moveDataType", out var type)) list.Add(DeserializeData(element, (EnemyMoveDataType)type.GetInt32()));
            else Log.Error("Không có field moveDataType trong json");
        }
        return list;
    }

    public static EnemyMoveData? DeserializeData(JsonElement json, EnemyMoveDataType type)
    {
        switch (type)
        {
            case EnemyMoveDataType.Classic: return json.Deserialize(BattleDataJson.Default.EnemyMoveDataClassic);
            case EnemyMoveDataType.FallDown: return json.Deserialize(BattleDataJson.Default.EnemyMoveDataFallDown);
            case EnemyMoveDataType.Chase: return json.Deserialize(BattleDataJson.Default.EnemyMoveDataChase);
            case EnemyMoveDataType.Null:
                Log.Error("MoveDataType null!");
                return null;
            default:
                Log.Error("Chưa code loại moveDataType này: " + type);
                return null;
        }
    }
}

/// <summary>Reads the combat file of a wave. An unknown combat type becomes null.</summary>
public static class EnemyCombatDataParser
{
    public static List<EnemyCombatData?> CreateListCombatDataFromJson(string json)
    {
        var list = new List<EnemyCombatData?>();
        foreach (var element in Resources.ParseJson(json).EnumerateArray())
        {
            if (element.TryGetProperty("combatDataType", out var type)) list.Add(DeserializeData(element, (EnemyCombatDataType)type.GetInt32()));
            else Log.Error("Không có field combatDataType trong json");
        }
        return list;
    }

    public static EnemyCombatData? DeserializeData(JsonElement json, EnemyCombatDataType type)
    {
        switch (type)
        {
            case EnemyCombatDataType.Classic: return json.Deserialize(BattleDataJson.Default.EnemyCombatDataClassic);
            case EnemyCombatDataType.Null:
                Log.Error("CombatDataType null!");
                return null;
            default:
                Log.Error("Chưa code loại combatDataType này: " + type);
                return null;
        }
    }
}

[JsonSourceGenerationOptions(IncludeFields = true, Converters = [typeof(PointConverter)])]
[JsonSerializable(typeof(EnemyDropDataClassic))]
[JsonSerializable(typeof(EnemyDropDataBossClassic))]
[JsonSerializable(typeof(EnemyMoveDataClassic))]
[JsonSerializable(typeof(EnemyMoveDataFallDown))]
[JsonSerializable(typeof(EnemyMoveDataChase))]
[JsonSerializable(typeof(EnemyCombatDataClassic))]
internal sealed partial class BattleDataJson : JsonSerializerContext;

/// <summary>Reads and writes points as {"x": 1, "y": 2}.</summary>
internal sealed class PointConverter : JsonConverter<Vector2>
{
    public override Vector2 Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
    {
        var point = JsonElement.ParseValue(ref reader);
        return new Vector2(point.Require("x").GetSingle(), point.Require("y").GetSingle());
    }

    public override void Write(Utf8JsonWriter writer, Vector2 value, JsonSerializerOptions options)
    {
        writer.WriteStartObject();
        writer.WriteNumber("x", value.X);
        writer.WriteNumber("y", value.Y);
        writer.WriteEndObject();
    }
}
