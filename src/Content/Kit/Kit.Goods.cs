using Nimbrel.GroupButtonSystem;
using Nimbrel.UI;

namespace Vantoria.Content;

// What is owned, chosen and paid for: cells, cards, prices, balances, and the lists that hold them.
public static partial class Kit
{
    /// <summary>Words that are written anew each time they are shown, and at each event that <paramref name="listen"/> subscribes them to.</summary>
    public static SceneObject LiveText(Func<Words> words, float size = 30f, UiRect? at = null, Color? color = null, Align align = Align.Center, Func<Action, Disposable?>? listen = null)
    {
        var text = Text("", size, at, color, align);
        return text.With(new UpToDate(() => text.Label().Text = words().ToString(), listen));
    }

    /// <summary>
    /// A list that scrolls, with one cell for each row, made once. It reads its rows anew each time it is shown, and at
    /// <c>list.Refresh()</c>; a cell goes when its row goes. What changes within a cell is written by an <see cref="UpToDate"/>.
    /// </summary>
    /// <param name="columns">With more than one, cells stand side by side and share the width.</param>
    /// <param name="size">Of a cell in columns, at the width that it was drawn for.</param>
    public static SceneObject Cells<TRow>(UiRect at, Func<IEnumerable<TRow>> rows, Func<TRow, SceneObject> makeCell, int columns = 1, Vector2? size = null)
    {
        LayoutGroup layout = columns == 1
            ? new VerticalLayout { Spacing = 12f, Padding = 10f, ChildWidth = ChildSize.Expand }
            : new GridLayout { Columns = columns, CellSize = size ?? CardSize, FillWidth = true, Spacing = new(10f), Padding = 10f, Align = Align.Top };
        var list = List(at, layout);
        var content = list.Find("content")!;
        content.Add(new UpToDate(new CellList<TRow>(content, rows, makeCell).Fill));
        return list;
    }

    /// <summary>The size for which a <see cref="Card"/> is drawn; three stand side by side on a screen.</summary>
    public static readonly Vector2 CardSize = new(216f, 216f);

    /// <summary>Goods: their picture, what they are or how many, and the button that buys them.</summary>
    public static SceneObject Card(Tone tone, Sprite? picture, Words title, SceneObject? button = null, UiRect? at = null)
    {
        var card = Panel($"card_{Name(tone)}", at ?? UiRect.Center(CardSize.X, CardSize.Y),
            Panel("panel_inner", UiRect.Along(Align.Top, 96f, inset: 14f, margin: 16f), Picture(picture, UiRect.Fill(6f, 2f, 6f, 2f))),
            Text(title, 36f, UiRect.Along(Align.Top, 34f, inset: 106f, margin: 14f)));
        if (button is null) return card;
        return card.With(new SceneObject("action") { UiRect.Along(Align.Bottom, 60f, inset: 18f, margin: 18f), new HorizontalLayout { ChildWidth = ChildSize.Expand, ChildHeight = ChildSize.Expand }, button });
    }

    /// <summary>A slot with an item and how many there are. It only shows them: see <see cref="ThatCanBeChosen"/>.</summary>
    public static SceneObject ItemCell(Tone slot, Sprite? icon, Words amount = default, UiRect? at = null) =>
        Panel($"slot_{Name(slot)}", at ?? UiRect.Center(94f, 112f),
            Picture(icon, UiRect.Fill(11f, 26f, 11f, 12f)),
            Text(amount, 32f, UiRect.Along(Align.Bottom, 36f, inset: 6f, margin: 11f), align: Align.Right));

    /// <summary>Lets a cell or a card be tapped, and stay chosen within the <see cref="GroupButton"/> above it, in a golden frame.</summary>
    public static SceneObject ThatCanBeChosen(this SceneObject cell, Action? clicked = null)
    {
        var frame = Mark("frame_select", 8f);
        frame.Active = false;
        var button = new ElementButton { SelectedMark = frame };
        if (clicked is not null) button.Clicked.Add(clicked);
        return cell.With(button, new ButtonClickEffect_Scale(), frame);
    }

    /// <summary>
    /// A button that shows what its click costs. It is grey, and takes no taps, while the amount owned does not suffice.
    /// </summary>
    public static SceneObject PriceButton(string itemId, float price, Holdings owned, Action pay, UiRect? at = null, float size = 32f, Tone? tone = null)
    {
        var button = Button(price, pay, tone ?? (itemId == GameItemIdCommon.gem ? Tone.Violet : Tone.Amber), at, GameItemTable.GetIcon(itemId), size);
        var grey = button.CanBeGrey();
        return button.With(new UpToDate(() => grey.IsGrey = owned.AmountOf(itemId) < price, owned.Listen));
    }

    /// <summary>Lets a button or a card turn grey when its answer is told to; then it takes no taps.</summary>
    public static GreyEffect CanBeGrey(this SceneObject part)
    {
        var grey = new GreyEffect
        {
            ButtonAttached = part.Get<Button>(),
            m_listImage = part.GetAllInChildren<Image>(includeInactive: true),
            m_listText = part.GetAllInChildren<Label>(includeInactive: true),
        };
        part.Add(grey);
        return grey;
    }

    /// <summary>How much the player owns of something, with a button that leads to more.</summary>
    public static SceneObject Balance(string itemId, Holdings owned, Action? getMore = null, UiRect? at = null)
    {
        var balance = Panel("pill", at ?? UiRect.Center(212f, 48f),
            LiveText(() => owned.AmountOf(itemId), 26f, UiRect.Fill(46f, 4f, getMore is null ? 16f : 46f, 4f), listen: owned.Listen),
            Picture(GameItemTable.GetIcon(itemId), UiRect.At(Align.Left, -8f, 0f, 56f, 56f)));
        return getMore is null ? balance : balance.With(RoundButton("icon/plus", getMore, Tone.Amber, UiRect.At(Align.Right, -2f, -1f, 44f, 46f)));
    }
}
