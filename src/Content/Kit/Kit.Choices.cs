using Nimbrel.GroupButtonSystem;
using Nimbrel.UI;
using Nimbrel.UI.UiKitExtra;
using Nimbrel.ViewAnimSystem.TweenAnimProviders;
using Nimbrel.ViewTabSystem;

namespace Vantoria.Content;

/// <summary>A page behind a tab, made when the tab is first opened. With an <paramref name="Inner"/> id it holds a further container of tabs.</summary>
public sealed record TabPage(string Id, Words Title, Func<SceneObject> Make, string Inner = "");

// Buttons that stay chosen, pages behind tabs, and things that count.
public static partial class Kit
{
    private static readonly SoundData TabClick = new("UI", "Tab");

    /// <summary>
    /// Pages behind tabs, on a panel. A path such as "upgrade/ship" opens a tab on every level:
    /// <c>x.Need&lt;ViewTab&gt;().Open(path)</c>.
    /// </summary>
    /// <param name="first">The path that is open at first.</param>
    public static SceneObject Tabs(string id, UiRect at, string first, params ReadOnlySpan<TabPage> pages)
    {
        const float CellHeight = 72f;
        // The outlines of neighbours lie on each other.
        var cells = new SceneObject("cells")
        {
            UiRect.Along(Align.Top, CellHeight, margin: 18f), new HorizontalLayout { Spacing = -4f, ChildWidth = ChildSize.Expand, ChildHeight = ChildSize.Expand },
        };
        var body = Panel("panel", UiRect.Fill(0f, 0f, 0f, CellHeight - 8f));
        var pageArea = UiRect.Fill();
        var maker = new TabPageMaker { viewContainer = pageArea, Pages = [.. pages] };
        var tabs = new ViewTab { id = id, FirstAction = new() { openTab = first }, m_viewTabPreHandle = maker };
        foreach (var page in pages)
        {
            var cell = Tab(page.Title);
            cells.Add(cell);
            tabs.m_listTab.Add(new TabInfo { id = page.Id, button = cell.Need<ElementButton>(), childId = page.Inner });
        }
        body.Add(new SceneObject("pages") { pageArea });
        return new SceneObject(id) { at, maker, tabs, body, cells };
    }

    /// <summary>The button of a tab.</summary>
    public static SceneObject Tab(Words words) => new("tab")
    {
        new UiRect(),
        new Image { Sprite = Art.Sprite("ui/tab_cell_off") },
        new ElementButton { Sprites = new() { Selected = Art.Sprite("ui/tab_cell_on") } },
        new ButtonClickEffect_Scale { clickSfx = TabClick, pointerDownScale = 0.97f },
        Text(words, 30f, UiRect.Fill(10f, 4f, 10f, 4f)),
    };

    /// <summary>A button that stays chosen, for a <see cref="GroupButton"/> above it.</summary>
    public static SceneObject Choice(Words words, UiRect? at = null, Tone chosen = Tone.Amber) => new("choice")
    {
        at ?? UiRect.Center(180f, 84f),
        new Image { Sprite = Art.Sprite("ui/button_blue") },
        new ElementButton { Sprites = new() { Selected = Art.Sprite($"ui/button_{Name(chosen)}"), Disabled = Art.Sprite("ui/button_grey") }, Colors = new() { Disabled = Color.White } },
        new ButtonClickEffect_Scale(),
        Text(words, 32f, UiRect.Fill(16f, 15f, 16f, 5f)),
    };

    /// <summary>A row of stars; the next round of them has another colour. <c>x.Need&lt;DisplayStarUseChild&gt;().SetStar(count)</c> lights them.</summary>
    public static SceneObject Stars(int count, int lit = 0, float size = 56f, UiRect? at = null)
    {
        var images = new List<Image>();
        var row = new SceneObject("stars") { at ?? new UiRect(), new HorizontalLayout { Spacing = size * 0.06f, Align = Align.Center } };
        for (var i = 0; i < count; i++)
        {
            images.Add(new Image { KeepsAspect = true, TakesTouches = false });
            row.Add(new SceneObject("star") { UiRect.Center(size, size), images[i] });
        }
        var stars = new DisplayStarUseChild
        {
            m_listStarImage = images,
            m_spriteLevels = [Art.Sprite("ui/star_empty"), Art.Sprite("ui/star_full"), Art.Sprite("ui/star_violet"), Art.Sprite("ui/star_red")],
        };
        stars.SetStar(lit);
        return row.With(stars);
    }

    /// <summary>A gauge of cells, one for each step of the bar, for powers and levels.</summary>
    public static SceneObject Steps(ProgressBar bar, int cells, UiRect? at = null)
    {
        var target = new ProgressTargetImage_ChangeSprite { spriteFill = Art.Sprite("ui/bar_cell_on"), spriteEmpty = Art.Sprite("ui/bar_cell_off") };
        var row = new SceneObject("steps") { at ?? UiRect.Center(360f, 30f), new HorizontalLayout { Spacing = 4f, ChildWidth = ChildSize.Expand, ChildHeight = ChildSize.Expand } };
        for (var i = 0; i < cells; i++)
        {
            target.listImage.Add(new Image { Sprite = target.spriteEmpty, TakesTouches = false });
            row.Add(new SceneObject("cell") { new UiRect(), target.listImage[i] });
        }
        bar.Targets.Add(target);
        return row.With(target, bar);
    }
}

/// <summary>Makes the page of a tab that is opened for the first time.</summary>
internal sealed class TabPageMaker : ViewTabMaker
{
    public required List<TabPage> Pages { get; init; }

    protected override ViewAnim? Make(string tabId)
    {
        if (Pages.Find(page => page.Id == tabId) is not { } page) return null;
        var content = page.Make();
        var view = new ViewAnimTween { OpenDuration = 0.2f, CloseDuration = 0.1f };
        viewContainer.Object.Add(new SceneObject(tabId) { UiRect.Fill(), new GroupAlpha(), new FadeAndScaleProvider { content = content, minScale = 0.95f, maxScale = 1f }, view, content });
        return view;
    }
}
