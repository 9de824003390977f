using Nimbrel.GroupButtonSystem;
using Nimbrel.UI;

namespace Vantoria.Content;

// What is owned, chosen and paid for: balances, prices, cells, cards, and the lists that hold them.
public static partial class Kit
{
    /// <summary>The size for which a <see cref="Card"/> is drawn; three stand side by side on a screen.</summary>
    public static readonly Vector2 CardSize = new(216f, 216f);

    /// <summary>
    /// Words that are worked out anew each time they are shown, when the language changes, at <c>Refresh()</c> of anything above them,
    /// and at each event that <paramref name="listen"/> subscribes them to.
    /// </summary>
    public static SceneObject LiveText(
        Func<UiText> words, float size = 30f, UiRect? at = null, Color? color = null, Align align = Align.Center,
        Func<Action, Disposable?>? listen = null)
    {
        var text = Text("", size, at, color, align);
        return text.With(new AutoRefresh(() => text.Label().Text = words().ToString(), listen));
    }

    /// <summary>
    /// How much of something the player owns, for the top of a screen. With <paramref name="getMore"/> it has a button that leads there.
    /// </summary>
    /// <param name="owned">None when the screen writes the amount itself, into <c>x.Label()</c>.</param>
    public static SceneObject Balance(string itemId, Holdings? owned, Action? getMore = null, UiRect? at = null)
    {
        var place = UiRect.Fill(46f, 4f, getMore is null ? 16f : 46f, 4f);
        var amount = owned is null ? Text("", 26f, place) : LiveText(() => owned.AmountOf(itemId), 26f, place, listen: owned.Listen);
        return Panel("pill", at ?? UiRect.Center(212f, 48f),
            amount.With(new Bounce()),
            Picture(GameItemTable.GetIcon(itemId), UiRect.At(Align.Left, -8f, 0f, 56f, 56f)),
            getMore is null ? null : RoundButton("icon/plus", getMore, Tone.Amber, UiRect.At(Align.Right, -2f, -1f, 44f, 46f)));
    }

    /// <summary>A button that shows what its click costs. It is grey, and takes no taps, while the amount owned does not suffice.</summary>
    /// <param name="tone">Violet for gems and amber for all else, when none is given.</param>
    public static SceneObject PriceButton(
        string itemId, float price, Holdings owned, Action pay, UiRect? at = null, float size = 32f, Tone? tone = null)
    {
        var button = PriceButton(itemId, price, pay, at, size, tone);
        var grey = button.Require<GreyEffect>();
        return button.With(new AutoRefresh(() => grey.IsGrey = owned.AmountOf(itemId) < price, owned.Listen));
    }

    /// <summary>A button with a price, for a screen that decides by itself when it is grey: <c>x.Require&lt;GreyEffect&gt;().IsGrey</c>.</summary>
    public static SceneObject PriceButton(
        string itemId, UiText price = default, Action? pay = null, UiRect? at = null, float size = 32f, Tone? tone = null) =>
        Button(price, pay, tone ?? (itemId == GameItemIdCommon.gem ? Tone.Violet : Tone.Amber), at ?? UiRect.Center(180f, 60f),
            GameItemTable.GetIcon(itemId), size).WithGreyEffect();

    /// <summary>
    /// Gives a button, a cell or a card a <see cref="GreyEffect"/>: while <c>x.Require&lt;GreyEffect&gt;().IsGrey</c>, it is grey and takes no taps.
    /// </summary>
    public static SceneObject WithGreyEffect(this SceneObject part)
    {
        var button = part.Get<Button>();
        // The buttons of the kit have a grey frame of their own, on which the icon keeps its colours.
        var greyFrame = button?.Sprites?.Disabled;
        return part.With(new GreyEffect
        {
            ButtonAttached = button,
            GreyFrame = greyFrame,
            m_listImage = greyFrame is not null ? [] : part.GetAllInChildren<Image>(includeInactive: true),
            m_listText = part.GetAllInChildren<Label>(includeInactive: true),
        });
    }

    /// <summary>A slot with an item and how many there are. It only shows them; <see cref="AsSelectable"/> lets it be tapped.</summary>
    /// <param name="slot">Blue for what can be used, violet and green for rewards, grey for locked.</param>
    public static SceneObject ItemCell(Tone slot, Sprite? icon, UiText amount = default, UiRect? at = null) =>
        Panel($"slot_{Name(slot)}", at ?? UiRect.Center(94f, 112f),
            Picture(icon, UiRect.Fill(10f, 40f, 10f, 8f)),
            Text(amount, 30f, UiRect.Along(Align.Bottom, 34f, inset: 8f, margin: 9f)));

    /// <summary>Lets a cell or a card be tapped. Below a <see cref="GroupButton"/> it stays chosen, in a golden frame.</summary>
    public static SceneObject AsSelectable(this SceneObject cell, Action? clicked = null)
    {
        var frame = Mark("frame_select", 8f).With(new Bounce());
        frame.Active = false;
        var button = new ElementButton { SelectedMark = frame };
        if (clicked is not null) button.Clicked.Add(clicked);
        return cell.With(button, new ButtonClickEffect_Scale(), frame);
    }

    /// <summary>Goods: their picture, what they are or how many, and the button that buys them, which takes its place at the foot.</summary>
    public static SceneObject Card(Tone tone, Sprite? picture, UiText title, SceneObject? button = null, UiRect? at = null)
    {
        if (button is not null) Lay(button.Rect!, 0.08f, 0.345f, 18f);
        return Panel($"card_{Name(tone)}", at ?? UiRect.Center(CardSize.X, CardSize.Y),
            Panel("panel_inner", Lay(new UiRect(), 0.525f, 0.94f, 16f), Picture(picture, UiRect.Fill(4f, -1f, 4f, -7f))),
            Text(title, 32f, Lay(new UiRect(), 0.34f, 0.525f, 18f)),
            button);
    }

    /// <summary>Across a card, from one part of its height to another, so that small cards look like large ones.</summary>
    private static UiRect Lay(UiRect rect, float bottom, float top, float margin)
    {
        rect.Pivot = new Vector2(0.5f);
        (rect.AnchorMin, rect.AnchorMax) = (new Vector2(0f, bottom), new Vector2(1f, top));
        (rect.OffsetMin, rect.OffsetMax) = (new Vector2(margin, 0f), new Vector2(-margin, 0f));
        return rect;
    }

    /// <summary>
    /// A list that scrolls, with one cell for each row. A cell is made once, and goes when its row goes. The rows are read each time
    /// the list is shown and at <c>list.Refresh()</c>; what changes within a cell is a <see cref="LiveText"/> or another <see cref="AutoRefresh"/>.
    /// </summary>
    /// <param name="columns">With more than one, the cells stand side by side and share the width.</param>
    /// <param name="size">The size for which a cell in columns is drawn; that of a <see cref="Card"/> when none is given.</param>
    public static SceneObject Cells<TRow>(
        UiRect at, Func<IEnumerable<TRow>> rows, Func<TRow, SceneObject> makeCell, int columns = 1, Vector2? size = null)
    {
        LayoutGroup layout = columns == 1
            ? new VerticalLayout { Spacing = 12f, Padding = 10f, ChildWidth = ChildSize.Expand }
            : new GridLayout
            {
                Columns = columns, CellSize = size ?? CardSize, FillWidth = true, Spacing = new(12f), Padding = 10f, Align = Align.Top,
            };
        var list = List(at, layout);
        var content = list.Find("content")!;
        content.Add(new AutoRefresh(new CellList<TRow>(content, rows, makeCell).Fill));
        return list;
    }
}
