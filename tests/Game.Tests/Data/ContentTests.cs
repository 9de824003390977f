using System.Collections;
using System.Reflection;
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;
using System.Reflection.PortableExecutable;
using System.Text;
using System.Text.Json;
using System.Text.RegularExpressions;
using Nimbrel.DataTableSystem.SoTableSystem;
using Nimbrel.LocalizationSystem;
using Nimbrel.ViewTabSystem;
using Vantoria.Gallery;

namespace Game.Tests.Data;

/// <summary>Checks all tables, texts and other content files. Run it after every edit.</summary>
public sealed class ContentTests : ContentCheck
{
    private const BindingFlags OfTable = BindingFlags.Static | BindingFlags.Public | BindingFlags.FlattenHierarchy;
    private const BindingFlags OfRow = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;

    private static readonly Regex SpriteName =
        new("^(background|boss|bullet|drone|enemy|fx|icon|item|map|pickup|pilot|ship|sky|special|ui)/[a-z0-9_]*[a-z0-9]$");

    [Fact]
    public void Every_table_cell_is_valid_and_refers_to_existing_items_and_texts() => Run(() =>
    {
        foreach (var table in AllTables())
        {
            var name = table.Name;
            var rows = new List<(object Row, string Where)>();
            Try(name, () => rows = RowsOf(table));
            if (rows.Count == 0) Faults.Add($"{name}: has no rows.");
            if (table.GetProperty("DictRow", OfTable) is { } index) Try(name, () => index.GetValue(null));
            foreach (var (row, where) in rows)
            {
                foreach (var property in row.GetType().GetProperties(OfRow))
                    Try($"{where}, {property.Name}", () => Check(property, property.GetValue(row)));
                if (row is VipBenefitDescriptionRow line) Try($"{where}, text", () => line.GetTextDescription());
            }
        }
    });

    /// <summary>A column missing from a row silently gets its default, so an item without a price would be free.</summary>
    [Fact]
    public void Every_table_row_has_each_column_exactly_once() => Run(() =>
    {
        foreach (var path in Resources.List("Database"))
        {
            JsonElement[] rows;
            try
            {
                rows = [.. Resources.ParseJson(Resources.Load<string>(path) ?? "[]").EnumerateArray()];
            }
            catch (JsonException)
            {
                // Skip unreadable files, because another test reports them in more detail.
                continue;
            }
            var columns = rows.SelectMany(row => row.EnumerateObject().Select(x => x.Name).Distinct()).CountBy(x => x)
                .Where(x => x.Value * 2 > rows.Length).Select(x => x.Key).ToList();
            for (var i = 0; i < rows.Length; i++)
            {
                var names = rows[i].EnumerateObject().Select(x => x.Name).ToList();
                foreach (var missing in columns.Except(names)) Faults.Add($"\"{path}\", row {i + 1}: has no \"{missing}\".");
                foreach (var doubled in names.CountBy(x => x).Where(x => x.Value > 1))
                    Faults.Add($"\"{path}\", row {i + 1}: has \"{doubled.Key}\" {doubled.Value} times.");
            }
        }
    });

    /// <summary>The game ignores unknown properties, so a typo in a name would go unnoticed.</summary>
    [Fact]
    public void JSON_in_table_cells_contains_no_unknown_properties() => Run(() =>
    {
        foreach (var (row, where) in AllTables().SelectMany(RowsOf))
            foreach (var cell in row.GetType().GetProperties(OfRow))
            {
                if (cell.PropertyType != typeof(string) || cell.GetValue(row) is not string { Length: > 0 } text || text[0] is not ('[' or '{'))
                    continue;
                var json = Resources.ParseJson(text);
                Try($"{where}, {cell.Name}", () => Faults.AddRange(MemberCheck.Faults(json, ParseCell(json), $"{where}, {cell.Name}")));
            }
    });

    [Fact]
    public void Battle_files_contain_no_unknown_properties() => Run(CheckBattleFiles);

    [Fact]
    public void Mistakes_in_battle_files_are_reported_with_their_file_and_property()
    {
        using var files = new TestFiles(
            ("BattleData/MoveData/w",
                """[{"moveDataType": 0, "totalPaths": [{"x": 1, "y": 2, "z": 3}]}, {"moveDataType": 1, "fallSped": 3}, {"moveDataType": 77}]"""),
            ("BattleData/StatData/w",
                """[{"id": "e1", "hpp": 30}, {"id": "e2", "hp": 1, "dropData": {"percent": 20}}, {"id": "e3", "hp": "many"}]"""),
            ("BattleData/CombatData/w", """[{"combatDataType": 0, "isfire": true}]"""));
        CheckBattleFiles();
        string[] expected =
        [
            "MoveData/w\", element 1, totalPaths, element 1: there is no \"z\"",
            "MoveData/w\", element 2: there is no \"fallSped\"", "MoveData/w\", element 3: ",
            "StatData/w\", element 1: there is no \"hpp\"", "StatData/w\", element 2, dropData: there is no \"percent\"", "StatData/w\", element 3: ",
            "CombatData/w\", element 1: there is no \"isfire\"",
        ];
        Assert.Equal(expected.Length, Faults.Count);
        foreach (var (expectedText, fault) in expected.Zip(Faults)) Assert.Contains(expectedText, fault);
    }

    private void CheckBattleFiles()
    {
        Check("MoveData", EnemyMoveDataParser.CreateListMoveDataFromJson);
        Check("StatData", EnemyStatDataParser.CreateListStatDataFromJson);
        Check("CombatData", EnemyCombatDataParser.CreateListCombatDataFromJson);

        void Check(string folder, Func<string, IEnumerable<object?>> read)
        {
            foreach (var path in Resources.List($"BattleData/{folder}"))
                foreach (var (i, element) in Resources.ParseJson(Resources.Load<string>(path)!).EnumerateArray().Index())
                {
                    var where = $"\"{path}\", element {i + 1}";
                    Try(where, () => Faults.AddRange(MemberCheck.Faults(element, read($"[{element.GetRawText()}]").FirstOrDefault(), where)));
                }
        }
    }

    /// <summary>Parses a JSON cell into items or prices, as the game does.</summary>
    private static object? ParseCell(JsonElement cell)
    {
        if (cell.ValueKind == JsonValueKind.Array) return cell.EnumerateArray().Select(ParseCell).ToList();
        if (cell.ValueKind != JsonValueKind.Object) return null;
        if (cell.TryGetProperty("priceType", out _)) return PriceDataParser.ParseFromJToken(cell);
        if (cell.TryGetProperty("priceData", out _)) return ShipPriceDataParser.ParseFromJToken(cell);
        if (cell.TryGetProperty("ratio", out _)) return new { id = "", ratio = 0f };
        return cell.TryGetProperty("probability", out _) ? new GameItemProbability() : new GameItem();
    }

    /// <summary>Missing files are easily overlooked, because the game replaces them with placeholders or silence.</summary>
    [Fact]
    public void All_sprites_and_sounds_used_by_templates_exist() => Run(() =>
    {
        foreach (var path in Templates.Paths)
        {
            var built = Templates.Require(path).Build();
            foreach (var missing in GetFieldValues<Sprite>(built).Where(x => x.IsPlaceholder))
                Faults.Add($"The template \"{path}\": there is no assets/Art/{missing.Name}.svg.");
            foreach (var missing in GetFieldValues<SoundData>(built).Select(x => x.Reference).OfType<SoundReference>()
                .Where(x => x is { Clip: null, Group: null or { Clips.Count: 0 } }))
                Faults.Add(
                    $"The template \"{path}\": there is no sound \"{missing.SoundName}\"; "
                    + $"it needs a line in assets/Sound/{missing.DatabaseName}.json and a recipe in the folder with the same name.");
        }
    });

    private static IEnumerable<T> GetFieldValues<T>(SceneObject built) where T : class =>
        from component in built.GetAllInChildren<Component>(includeInactive: true)
        from field in component.GetType().GetFields(OfRow)
        from fieldValue in field.GetValue(component) switch { T one => [one], IEnumerable<T> many => many, _ => [] }
        select fieldValue;

    // Animations find objects by name and skip missing ones, so a misspelled wing would silently not move.
    [Fact]
    public void Animations_refer_only_to_existing_child_objects() => Run(() =>
    {
        foreach (var path in Templates.Paths)
        {
            Host.ClearLogs();
            foreach (var player in Templates.Require(path).Build().GetAllInChildren<ClipPlayer>(includeInactive: true))
                foreach (var clip in player.Clips)
                {
                    player.Play(clip.Name);
                    player.ApplyPose();
                }
            Faults.AddRange(
                Host.Logs.Select(x => x.PlainText).Where(x => x.Contains("no such part")).Distinct().Select(x => $"The template \"{path}\": {x}"));
        }
    });

    [Fact]
    public void All_sprites_used_in_tables_exist() =>
        Run(() => AllExist(typeof(Sprite), " among the icons; add it to the picture's data-also, with the folder that the other rows use"));

    /// <summary>Checks only names that are written in full, not those that are composed at run time.</summary>
    [Fact]
    public void All_sprites_named_in_the_code_exist() => Run(() =>
    {
        foreach (var assembly in (Assembly[])[typeof(ShipTable).Assembly, typeof(Start).Assembly, typeof(GalleryPage).Assembly])
        {
            using var file = new PEReader(File.OpenRead(assembly.Location));
            var code = file.GetMetadataReader();
            for (var text = MetadataTokens.UserStringHandle(1); !text.IsNil; text = code.GetNextHandle(text))
                if (code.GetUserString(text) is var name && SpriteName.IsMatch(name) && Art.Find(name) is null)
                    Faults.Add($"{assembly.GetName().Name}: there is no assets/Art/{name}.svg.");
        }
    });

    [Fact]
    public void All_templates_used_in_tables_exist() => Run(() =>
    {
        Host.StartGame();
        AllExist(typeof(Template), "; src/Content/README.md says how to add one");
    });

    /// <summary>Opens every page and popup of the game with all tabs, in every language.</summary>
    [Fact]
    public void No_text_or_glyph_is_missing_in_any_language() => Run(() =>
    {
        Host.StartGame();
        var screens = Templates.FromAssembly(typeof(Start).Assembly)
            .Where(template => template.Build() is var built && (built.Get<Canvas>() is not null || built.Get<ViewAnim>() is not null)).ToList();
        foreach (var language in LocalizationManager.GetListLanguageId())
        {
            Host.ClearLogs();
            LocalizationManager.SetLanguage(language);
            Faults.AddRange(Host.Errors);
            foreach (var screen in screens)
            {
                Host.ClearLogs();
                var shown = screen.CreateObject();
                shown.Get<ViewAnim>()?.OpenInstant();
                foreach (var tabs in shown.GetAllInChildren<ViewTab>()) OpenAll(tabs);
                Host.Frame();
                shown.DestroyNow();
                Faults.AddRange(Host.Logs.Where(IsMissing).Select(x => $"{screen}, {language}: {Describe(x)}").Distinct());
            }
        }
    });

    private static void OpenAll(ViewTab tabs)
    {
        foreach (var tab in tabs.m_listTab)
        {
            tabs.Open(tab, new OpenTabOption(instant: true));
            foreach (var inner in tab.view?.Object.GetAllInChildren<ViewTab>() ?? []) OpenAll(inner);
        }
    }

    // The game logs a missing text only as information, but these tests treat it as an error.
    private static bool IsMissingText(LogEntry entry) => entry.Text.Contains("Cannot found text");

    /// <summary>True if the log entry reports a missing text, glyph or sprite.</summary>
    private static bool IsMissing(LogEntry entry) =>
        IsMissingText(entry) || entry.Text.Contains("has no glyph") || entry.Text.Contains("There is no picture");

    private static string Describe(LogEntry entry)
    {
        if (!IsMissingText(entry)) return entry.PlainText;
        var (setting, key) = (LocalizationSetting.Instance!, entry.PlainText.Split("key: ")[^1]);
        var wrongGroup = setting.listTextGroup.Find(x => setting.localizationTextProvider!.LoadData(setting.listLanguage[0], x).ContainsKey(key));
        return entry.PlainText + (wrongGroup is null
            ? "; add it to assets/Texts/Localization.json, a name to its group Name."
            : $"; assets/Texts/Localization.json has it in the group {wrongGroup.name}, "
                + "but names belong in Name, descriptions in Description, and other texts in UI.");
    }

    private void AllExist(Type kind, string hint)
    {
        foreach (var (row, where) in AllTables().SelectMany(RowsOf))
            foreach (var property in row.GetType().GetProperties(OfRow))
                if (property.PropertyType == kind && !property.Name.EndsWith("Cached") && property.GetValue(row) is null)
                    Faults.Add($"{where}, {property.Name}: there is no \"{GetNameCell(row, property)}\"{hint}.");
    }

    /// <summary>Returns the name of the asset that a property loads. For Icon, that is the value of LinkIcon.</summary>
    private static object? GetNameCell(object row, PropertyInfo property) => row.GetType().GetProperties(OfRow)
        .FirstOrDefault(x => x.PropertyType == typeof(string)
            && (x.Name.StartsWith("Link") || x.Name.EndsWith("Path") || x.Name.EndsWith("TemplateName"))
            && x.Name.Contains(property.Name.Replace("Template", ""), StringComparison.OrdinalIgnoreCase))?.GetValue(row);

    /// <summary>Throws if the value is out of range or refers to something that does not exist.</summary>
    private static void Check(PropertyInfo property, object? value)
    {
        switch (value)
        {
            case GameItem item: CheckItem(item.id, item.amount); break;
            case GameItemProbability item: CheckItem(item.id, item.amount); break;
            case PriceData_GameItem price: CheckItem(price.gameItemId, price.amount); break;
            case PriceData_IAP { productId: "" }: throw new InvalidDataException("the store product has no id.");
            case Sprite { IsPlaceholder: true } missing: throw new InvalidDataException($"there is no assets/Art/{missing.Name}.svg.");
            case EnemyBattleData enemy when EnemyTable.GetRowById(enemy.statData?.id ?? "") is null:
                throw new InvalidDataException($"there is no enemy \"{enemy.statData?.id}\".");
            case EnemyBattleData { statData.hp: <= 0f } enemy:
                throw new InvalidDataException($"the enemy \"{enemy.statData.id}\" has no hit points.");
            case int and < 0:
            case float and < 0f when property.Name is not ("PosX" or "PosY" or "PosZ" or "AngleZ"):
                throw new InvalidDataException("must not be below 0.");
            case ShipPriceData option: Check(property, option.priceData); break;
            case string key when property.Name == "KeyName": LocalizationManager.GetText(key, TextGroup.Name); break;
            case string id when property.Name is "GameItemId" or "BossReward" or "LuckyMaterialId": GameItemTable.GetType(id); break;
            case string: break;
            case IEnumerable list:
                foreach (var entry in list) Check(property, entry);
                break;
        }
    }

    /// <summary>Throws for an unknown item or an invalid amount.</summary>
    private static void CheckItem(string id, float amount)
    {
        GameItemTable.GetType(id);
        // Do not print the amount: money was halved on loading, so the amount would differ from the one in the file.
        if (amount <= 0f) throw new InvalidDataException($"the amount of \"{id}\" must be above 0.");
    }

    private static IEnumerable<Type> AllTables() =>
        typeof(ShipTable).Assembly.GetTypes().Where(type => !type.IsAbstract && IsTable(type)).OrderBy(type => type.Name);

    private static bool IsTable(Type? type) =>
        type is not null && (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(SoTable<,>) || IsTable(type.BaseType));

    /// <summary>Returns the table's rows, each with a text that locates it: file, line number and first two columns.</summary>
    private static List<(object Row, string Where)> RowsOf(Type table)
    {
        var path = (string)table.GetProperty("InstancePath", OfRow)!.GetValue(Activator.CreateInstance(table))!;
        var rows = ((IList)table.GetProperty("Rows", OfTable)!.GetValue(null)!).Cast<object>();
        return [.. rows.Zip(LinesOfRows(path), (row, line) => (row, $"\"{path}\", line {line} ({string.Join(", ", FirstCells(row))})"))];

        static IEnumerable<object?> FirstCells(object row) =>
            row.GetType().GetProperties(OfRow).Where(x => x.CanWrite && !x.Name.EndsWith("Json")).Take(2).Select(x => x.GetValue(row));
    }

    private static List<int> LinesOfRows(string path)
    {
        var text = Encoding.UTF8.GetBytes(Resources.Load<string>(path) ?? "[]");
        var (lines, line, counted) = (new List<int>(), 1, 0);
        var reader = new Utf8JsonReader(text, JsonText.DataFileTokens);
        while (reader.Read())
        {
            if (reader.TokenType != JsonTokenType.StartObject) continue;
            var start = (int)reader.TokenStartIndex;
            line += text.AsSpan(counted..start).Count((byte)'\n');
            counted = start;
            lines.Add(line);
            reader.Skip();
        }
        return lines;
    }

    private void Try(string where, Action read)
    {
        Host.ClearLogs();
        try
        {
            read();
        }
        catch (Exception error)
        {
            Faults.Add($"{where}: {error.GetBaseException().Explain()}");
        }
        // Errors that begin with a table file's name already state their location, so do not add it again.
        Faults.AddRange(Host.Logs.Where(x => x.Level >= LogLevel.Error || IsMissingText(x))
            .Select(x => x.PlainText.StartsWith("\"Database/", StringComparison.Ordinal) ? Describe(x) : $"{where}: {Describe(x)}"));
    }
}
