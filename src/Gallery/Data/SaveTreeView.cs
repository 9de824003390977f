using Nimbrel.SaveGameSystem;
using Nimbrel.SaveGameSystem.StorageServices;

namespace Vantoria.Gallery;

/// <summary>Edits a separate test save, and lists its files.</summary>
public sealed class SaveTreeView : Component
{
    private const string Id = "gallery";
    private const string OpenedKey = "opened";
    private const float ChecksPerSecond = 20f;
    private static readonly string[] KeyNames = ["coin", "gem", "energy", "star", "key", "ticket", "life", "magnet", "power", "fragment"];

    private readonly SceneObject rows = new("content") { new UiRect(), new VerticalLayout { Spacing = 8f, ChildWidth = ChildSize.Expand } };
    private readonly SceneObject files = new("files") { UiRect.Fill(24f, 20f, 24f, 72f),
        new GridLayout { Columns = 4, CellSize = new(150f, 74f), Spacing = new(8f, 8f) } };
    private readonly SceneObject opened = Kit.Text("", 40f, UiRect.At(Align.Left, 34f));
    private readonly OrderedDictionary<string, (DateTime Written, Image Glow)> shownFiles = [];
    private SGNode? selected;
    private float nextCheck;

    public Database Tree => SaveGame.GetDatabaseLoggedIn(Id) ?? SaveGame.Login(Id);

    /// <summary>Node that counts how often this save was opened, over all runs of the game.</summary>
    public SGNode Opened => Tree[OpenedKey];

    public SceneObject Build() => Kit.Group("tree", UiRect.Fill(20f, 20f, 20f, 16f),
        this,
        Kit.Panel("panel", UiRect.Along(Align.Top, 108f), opened,
            Kit.Button($"Restart", Restart, at: UiRect.At(Align.Right, -22f, -2f, 240f, 84f), icon: "icon/refresh")),
        Kit.Panel("panel", UiRect.Fill(0f, 470f, 0f, 120f),
            new SceneObject("list") { UiRect.Fill(22f, 22f, 22f, 22f), new ScrollView(), rows }),
        Kit.Group("deeds", UiRect.Along(Align.Bottom, 92f, 364f), new HorizontalLayout { Spacing = 16f, Align = Align.Center },
            Kit.Button($"Add", Add, Tone.Green, UiRect.Center(216f, 92f), "icon/plus"),
            Kit.Button($"Change", Change, Tone.Blue, UiRect.Center(216f, 92f), "icon/edit"),
            Kit.Button($"Delete", Delete, Tone.Red, UiRect.Center(216f, 92f), "icon/trash")),
        Kit.Panel("panel", UiRect.Along(Align.Bottom, 350f), Kit.Text($"On the disk", 32f, UiRect.At(Align.TopLeft, 34f, -20f), Kit.Gold), files));

    public string FileOf(SGNode node) => ((StorageService_FileSplit)Tree.StorageService).GetFilePath_Node(node.NodeId);

    /// <summary>Closes the test save and loads it from disk again, as after a restart of the game.</summary>
    public void Restart()
    {
        SaveGame.Logout(Id);
        selected = null;
        Open();
    }

    public void Select(SGNode? node)
    {
        selected = node;
        Show(node);
    }

    /// <summary>Adds a value to the selected node, or to a new branch of the root.</summary>
    public void Add()
    {
        var parent = selected ?? Tree[FindFreeKey(Tree)];
        var added = parent[FindFreeKey(parent)];
        added.IntValue = Rng.Range(1, 100);
        selected = parent;
        Show(added);
    }

    /// <summary>Increments the selected value, or all values of the selected branch.</summary>
    public void Change()
    {
        if (selected is null) return;
        foreach (var node in selected.IsPrimitive ? [selected] : selected.Where(child => child.IsPrimitive)) node.IntValue++;
        Show(selected);
    }

    public void Delete()
    {
        if (selected is null) return;
        var parent = selected.Parent;
        selected.Delete();
        Select(parent);
    }

    protected override void OnStart() => Open();

    protected override void OnUpdate()
    {
        if (Time.UnscaledNow < nextCheck) return;
        nextCheck = Time.UnscaledNow + 1f / ChecksPerSecond;
        UpdateFiles();
    }

    private void Open()
    {
        Opened.IntValue++;
        if (Opened.IntValue == 1)
        {
            Tree["money"]["coin"].IntValue = 250;
            Tree["money"]["gem"].IntValue = 12;
            Tree["ship"]["power"].IntValue = 3;
        }
        opened.Require<Label>().Text = $"Opened {(Opened.IntValue == 1 ? "once" : $"{Opened.IntValue} times")}";
        Show(null);
    }

    private static string FindFreeKey(NodeHolder holder) => KeyNames.FirstOrDefault(name => !holder.HasChild(name)) ?? holder.AddChild().Key;

    /// <summary>Rebuilds all rows, and bounces the row of the changed node.</summary>
    private void Show(SGNode? changed)
    {
        foreach (var row in rows.Children.ToList()) row.DestroyNow();
        foreach (var node in Tree.Where(node => node.Key != OpenedKey)) AddRows(node, 0, changed);
    }

    private void AddRows(SGNode node, int depth, SGNode? changed)
    {
        var isBranch = !node.IsPrimitive;
        var icon = KeyNames.Contains(node.Key) ? $"item/{node.Key}" : isBranch ? "item/chest_1" : "item/mission";
        var button = new Button { PressedScale = 0.98f };
        button.Clicked.Add(() => Select(selected == node ? null : node));
        var row = Kit.Panel(node == selected ? "panel_light" : "panel_inner", UiRect.Center(600f, 70f),
            button,
            Kit.Picture(icon, UiRect.At(Align.Left, 18f + depth * 46f, 0f, 50f, 50f)),
            Kit.Text($"{node.Key}", 32f, UiRect.At(Align.Left, 82f + depth * 46f)),
            isBranch
                ? Kit.Note($"{Path.GetFileName(FileOf(node))}", at: UiRect.At(Align.Right, -26f))
                : Kit.Text($"{node.GetInt()}", 34f, UiRect.At(Align.Right, -26f), Kit.Gold));
        rows.Add(row);
        if (node == changed) row.Transform.DoPunchScale(new Vector2(0.06f), 0.3f);
        if (!isBranch) return;
        foreach (var child in node) AddRows(child, depth + 1, changed);
    }

    /// <summary>Highlights files that were just written, and lets new ones pop in.</summary>
    private void UpdateFiles()
    {
        // Skip changes.dat, which exists only while other files are being written.
        var paths = Directory.GetFiles(Path.GetDirectoryName(FileOf(Opened))!, "*.dat")
            .Where(path => !path.EndsWith("changes.dat", StringComparison.Ordinal))
            .Order(StringComparer.Ordinal).ToList();
        if (!paths.SequenceEqual(shownFiles.Keys)) RebuildFiles(paths);
        foreach (var path in paths)
        {
            var written = File.GetLastWriteTimeUtc(path);
            var (before, glow) = shownFiles[path];
            if (written == before) continue;
            shownFiles[path] = (written, glow);
            Tweens.Kill(glow);
            glow.Color = Color.White;
            glow.DoFade(0f, 0.8f);
        }
    }

    private void RebuildFiles(List<string> paths)
    {
        var old = shownFiles.ToDictionary();
        shownFiles.Clear();
        foreach (var chip in files.Children.ToList()) chip.DestroyNow();
        foreach (var path in paths)
        {
            var glow = Kit.Mark("frame_select", 5f, Color.White.WithAlpha(0f));
            var chip = Kit.Panel("panel_light", new UiRect(), Kit.Text($"{Path.GetFileName(path)}", 26f, UiRect.Center(y: 2f)), glow);
            files.Add(chip);
            shownFiles[path] = (old.GetValueOrDefault(path).Written, glow.Require<Image>());
            if (!old.ContainsKey(path)) chip.Transform.DoPunchScale(new Vector2(0.15f), 0.35f);
        }
    }
}
