using Nimbrel.GroupButtonSystem;
using Nimbrel.UI;
using Nimbrel.UI.UiKitExtra;
using Nimbrel.ViewAnimSystem.TweenAnimProviders;
using Nimbrel.ViewTabSystem;

namespace Vantoria.Content;

/// <summary>A tab and its page. The page is created when the tab is first opened.</summary>
/// <param name="Icon">Name of a sprite, such as "item/ships".</param>
/// <param name="InnerTabsId">Id of the <see cref="ViewTab"/> inside the page, if any.</param>
public sealed record TabPage(
    string Id, UiText Title, Func<SceneObject> Make, string? Icon = null, string InnerTabsId = "", LiveCondition? Dot = null);

// Tabs, gauges, and buttons that stay selected.
public static partial class Kit
{
    private static readonly SoundData TabClick = new("UI", "Tab");

    /// <summary>Returns a strip of tabs with their pages below. To open a tab, call <c>Require&lt;ViewTab&gt;().Open(path)</c>.</summary>
    /// <param name="first">Path of the initial tab, such as "upgrade/ship" for a nested one.</param>
    public static SceneObject Tabs(string id, UiRect at, string first, params ReadOnlySpan<TabPage> pages)
    {
        const float Height = 60f;
        var strip = Panel("pill", UiRect.Along(Align.Top, Height),
            new HorizontalLayout { Padding = new Padding(6f, 2f, 6f, 3f), ChildWidth = ChildSize.Expand, ChildHeight = ChildSize.Expand });
        return Tabs(id, at, first, UiRect.Fill(0f, 0f, 0f, Height + 12f), strip, page => Tab(page.Title, page.Icon), dotX: 2f, dotY: 10f, pages);
    }

    /// <summary>Returns full-screen tabs with large buttons at the bottom. Every page needs an icon.</summary>
    public static SceneObject ScreenTabs(string id, string first, params ReadOnlySpan<TabPage> pages)
    {
        const float Height = 120f;
        var bar = Panel("tab_bar", UiRect.Along(Align.Bottom, Height),
            new HorizontalLayout { ChildWidth = ChildSize.Expand, ChildHeight = ChildSize.Expand });
        return Tabs(id, UiRect.Fill(), first, UiRect.Fill(0f, Height, 0f, 0f), bar, page => ScreenTab(page.Title, page.Icon!), dotX: -20f, dotY: -2f,
            pages);
    }

    /// <param name="dotX">Horizontal offset of the red notification dot from the tab's upper right corner.</param>
    /// <param name="dotY">Vertical offset of the dot from the same corner.</param>
    private static SceneObject Tabs(
        string id, UiRect at, string first, UiRect pageArea, SceneObject bar, Func<TabPage, SceneObject> makeTab, float dotX, float dotY,
        ReadOnlySpan<TabPage> pages)
    {
        var maker = new TabPageCreator { viewContainer = pageArea, Pages = [.. pages] };
        var tabs = new ViewTab { id = id, FirstAction = new() { openTab = first }, m_viewTabPreHandle = maker };
        foreach (var page in pages)
        {
            var tab = makeTab(page);
            if (page.Dot is { } dot) tab.WithDot(dot, dotX, dotY);
            bar.Add(tab);
            tabs.m_listTab.Add(new TabInfo { id = page.Id, button = tab.Require<ElementButton>(), childId = page.InnerTabsId });
        }
        return new SceneObject(id) { at, maker, tabs, new SceneObject("pages") { pageArea }, bar };
    }

    /// <summary>Returns one button of a tab strip.</summary>
    private static SceneObject Tab(UiText words, string? icon)
    {
        var text = Text(words, 27f);
        return TabButton("button_small_blue", UiRect.Fill(), text, null,
            new SceneObject("face") { UiRect.Fill(8f, 11f, 18f, 4f), new HorizontalLayout { Align = Align.Center, Spacing = 8f } }
                .With(icon is null ? null : Picture(icon, UiRect.Center(40f, 40f)), text));
    }

    private static SceneObject ScreenTab(UiText words, string icon)
    {
        var text = Text(words, 27f, UiRect.Along(Align.Bottom, 40f, inset: 8f, margin: 6f));
        var picture = Picture(icon, UiRect.At(Align.Bottom, 0f, 50f, 58f, 58f));
        // The selected tab rises above the bar.
        return TabButton("tab_on", UiRect.Fill(0f, 0f, 0f, -24f), text, picture, picture, text);
    }

    private static SceneObject TabButton(
        string selectedArt, UiRect selectedRect, SceneObject text, SceneObject? growingIcon, params ReadOnlySpan<EngineObject?> face)
    {
        var mark = new SceneObject("chosen")
        {
            selectedRect, new Image { Sprite = Art.Sprite($"ui/{selectedArt}"), BlocksTouches = false }, new Bounce()
        };
        mark.Active = false;
        var button = new ElementButton { SelectedMark = mark };
        return new SceneObject("tab")
        {
            new UiRect(), button, new ButtonClickEffect_Scale { clickSfx = TabClick, pointerDownScale = 0.97f },
            new TabHighlight(button, text.Require<Label>(), growingIcon), mark,
        }.With(face);
    }

    /// <summary>Returns a button that stays selected after a click. It needs a <see cref="GroupButton"/> as an ancestor.</summary>
    public static SceneObject Choice(UiText words, UiRect? at = null, Tone chosen = Tone.Amber) => new("choice")
    {
        at ?? UiRect.Center(180f, 84f),
        new Image { Sprite = Art.Sprite("ui/button_blue") },
        new ElementButton
        {
            Sprites = new() { Selected = Art.Sprite($"ui/button_{Name(chosen)}"), Disabled = Art.Sprite("ui/button_grey") },
            Colors = new() { Disabled = Color.White },
        },
        new ButtonClickEffect_Scale(),
        Text(words, 32f, UiRect.Fill(16f, 15f, 16f, 5f)),
    };

    /// <summary>Returns a row of stars. To light some later, call <c>Require&lt;DisplayStarUseChild&gt;().SetStar(count)</c>.</summary>
    public static SceneObject Stars(int count, int lit = 0, float size = 56f, UiRect? at = null)
    {
        var images = new List<Image>();
        var row = new SceneObject("stars") { at ?? new UiRect(), new HorizontalLayout { Spacing = size * 0.06f, Align = Align.Center } };
        for (var i = 0; i < count; i++)
        {
            images.Add(new Image { KeepsAspect = true, BlocksTouches = false });
            row.Add(new SceneObject("star") { UiRect.Center(size, size), images[i] });
        }
        var stars = new DisplayStarUseChild
        {
            m_listStarImage = images,
            // Counts above the number of stars continue in the next colour: with five stars, 7 shows two violet ones.
            m_spriteLevels = [Art.Sprite("ui/star_empty"), Art.Sprite("ui/star_full"), Art.Sprite("ui/star_violet"), Art.Sprite("ui/star_red")],
        };
        stars.SetStar(lit);
        return row.With(stars);
    }

    /// <summary>Returns a gauge that shows the progress bar's value as a row of cells.</summary>
    public static SceneObject Steps(ProgressBar bar, int cells, UiRect? at = null)
    {
        var target = new ProgressTargetImage_ChangeSprite { spriteFill = Art.Sprite("ui/bar_cell_on"), spriteEmpty = Art.Sprite("ui/bar_cell_off") };
        var row = new SceneObject("steps")
        {
            at ?? UiRect.Center(360f, 30f), new HorizontalLayout { Spacing = 4f, ChildWidth = ChildSize.Expand, ChildHeight = ChildSize.Expand },
        };
        for (var i = 0; i < cells; i++)
        {
            target.listImage.Add(new Image { Sprite = target.spriteEmpty, BlocksTouches = false });
            // The size does not matter, because the layout stretches the cells.
            row.Add(new SceneObject("cell") { UiRect.Center(1f, 1f), target.listImage[i] });
        }
        bar.Targets.Add(target);
        return row.With(target, bar);
    }
}

/// <summary>Creates the page of a tab when the tab is first opened.</summary>
internal sealed class TabPageCreator : ViewTabCreator
{
    public required List<TabPage> Pages { get; init; }

    protected override ViewAnim? CreateView(string tabId)
    {
        if (Pages.Find(page => page.Id == tabId) is not { } page) return null;
        var content = page.Make();
        // Pages from ViewResources already have a ViewAnim, so they need no wrapper.
        if (content.Get<ViewAnim>() is { } ownView)
        {
            content.SetParent(viewContainer.Object, keepWorldPlace: false);
            return ownView;
        }
        var view = new ViewAnimTween { OpenDuration = 0.2f, CloseDuration = 0.1f };
        var animation = new FadeAndScaleProvider { content = content, minScale = 0.95f, maxScale = 1f };
        viewContainer.Object.Add(new SceneObject(tabId) { UiRect.Fill(), new UiGroup(), animation, view, content });
        return view;
    }
}

/// <summary>Highlights a tab while it is selected: white text with an outline, and a larger icon.</summary>
internal sealed class TabHighlight(ElementButton button, Label label, SceneObject? icon) : Component
{
    private const float SelectedScale = 1.3f;
    private const float Speed = 18f;

    protected override void OnUpdate()
    {
        var isChosen = button.m_state == ELState.Selected;
        label.Color = isChosen ? Color.White : Kit.Soft;
        label.OutlineWidth = isChosen ? Kit.GetOutlineWidth(label.Size) : 0f;
        if (icon is null) return;
        var scale = icon.Transform.LocalScale;
        icon.Transform.LocalScale = Vector2.Lerp(scale, new Vector2(isChosen ? SelectedScale : 1f), MathF.Min(1f, Speed * Time.UnscaledDelta));
    }
}
