using Nimbrel.GroupButtonSystem;
using Nimbrel.UI;

namespace Vantoria.Content;

// Wallet balances, prices, cells, cards, and the lists that hold them.
public static partial class Kit
{
    /// <summary>Size for which a <see cref="Card"/> is laid out; other sizes are scaled from it. Three cards fit into the screen's width.</summary>
    public static readonly Vector2 CardSize = new(216f, 216f);

    /// <summary>Returns a label that stays up to date. After changes that raise no event, call <see cref="AutoRefreshExtension.Refresh"/>.</summary>
    /// <param name="listen">Subscribes the given callback to events that may change the text.</param>
    public static SceneObject LiveText(
        Func<UiText> words, float size = 30f, UiRect? at = null, Color? color = null, Align align = Align.Center,
        Func<Action, Disposable?>? listen = null)
    {
        var text = Text("", size, at, color, align);
        return text.With(new AutoRefresh(() => text.Label().Text = words().ToString(), listen));
    }

    /// <summary>Returns a box that shows how much of an item the player owns, for the top of a screen.</summary>
    /// <param name="owned">Source of the amount. Null if the screen writes the text itself.</param>
    /// <param name="getMore">Called by the plus button. Null for no button.</param>
    public static SceneObject Balance(string itemId, Holdings? owned, Action? getMore = null, UiRect? at = null)
    {
        var textRect = UiRect.Fill(46f, 4f, getMore is null ? 16f : 46f, 4f);
        var amount = owned is null ? Text("", 27f, textRect) : LiveText(() => owned.AmountOf(itemId), 27f, textRect, listen: owned.Listen);
        return Panel("pill", at ?? UiRect.Center(212f, 48f),
            amount.With(new Bounce()),
            BalanceIcon(itemId),
            getMore is null ? null : RoundButton("icon/plus", getMore, Tone.Amber, UiRect.At(Align.Right, -2f, -1f, 44f, 46f)));
    }

    /// <summary>Returns the icon at the left end of a balance. Received items fly to its pivot, so the pivot is in the centre.</summary>
    public static SceneObject BalanceIcon(string itemId) => Picture(GameItemTable.GetIcon(itemId),
        new UiRect { Anchor = new(0f, 0.5f), AnchoredPosition = new(20f, 0f), Size = new(56f) });

    /// <summary>Returns a button with a price. It is disabled while <paramref name="owned"/> does not cover the price.</summary>
    /// <param name="tone">By default violet for a price in gems, otherwise amber.</param>
    public static SceneObject PriceButton(
        string itemId, float price, Holdings owned, Action pay, UiRect? at = null, float size = 32f, Tone? tone = null)
    {
        var button = PriceButton(itemId, price, pay, at, size, tone);
        var grey = button.Require<GreyEffect>();
        return button.With(new AutoRefresh(() => grey.IsGrey = owned.AmountOf(itemId) < price, owned.Listen));
    }

    /// <summary>Returns a button with a price. To disable it, set <c>Require&lt;GreyEffect&gt;().IsGrey</c>.</summary>
    public static SceneObject PriceButton(
        string itemId, UiText price = default, Action? pay = null, UiRect? at = null, float size = 32f, Tone? tone = null) =>
        Button(price, pay, tone ?? (itemId == GameItemIdCommon.gem ? Tone.Violet : Tone.Amber), at ?? UiRect.Center(180f, 60f),
            GameItemTable.GetIcon(itemId), size).WithGreyEffect();

    /// <summary>Adds a <see cref="GreyEffect"/> to a part. While its <c>IsGrey</c> is true, the part is grey and disabled.</summary>
    public static SceneObject WithGreyEffect(this SceneObject part)
    {
        var button = part.Get<Button>();
        // Grey out the icon only if the button has no grey frame for its disabled state.
        var greyFrame = button?.Sprites?.Disabled;
        return part.With(new GreyEffect
        {
            ButtonAttached = button,
            GreyFrame = greyFrame,
            m_listImage = greyFrame is not null ? [] : part.GetAllInChildren<Image>(includeInactive: true),
            m_listText = part.GetAllInChildren<Label>(includeInactive: true),
        });
    }

    /// <summary>Returns a slot with an item's icon and amount.</summary>
    /// <param name="slot">Blue for usable items, violet or green for rewards, grey for locked items.</param>
    public static SceneObject ItemCell(Tone slot, Sprite? icon, UiText amount = default, UiRect? at = null) =>
        Panel($"slot_{Name(slot)}", at ?? UiRect.Center(94f, 112f),
            Picture(icon, UiRect.Fill(10f, 40f, 10f, 8f)),
            Text(amount, 30f, UiRect.Along(Align.Bottom, 34f, inset: 8f, margin: 9f)));

    /// <summary>Makes a cell or card clickable. In a <see cref="GroupButton"/>, the selected cell gets a golden frame.</summary>
    public static SceneObject AsSelectable(this SceneObject cell, Action? clicked = null)
    {
        var frame = Mark("frame_select", 8f).With(new Bounce());
        frame.Active = false;
        var button = new ElementButton { SelectedMark = frame };
        if (clicked is not null) button.Clicked.Add(clicked);
        return cell.With(button, new ButtonClickEffect_Scale(), frame);
    }

    /// <summary>Returns a product card. The card sets the position and size of its button.</summary>
    public static SceneObject Card(Tone tone, Sprite? picture, UiText title, SceneObject? button = null, UiRect? at = null)
    {
        if (button is not null) StretchAcross(button.Rect!, 0.08f, 0.345f, 18f);
        return Panel($"card_{Name(tone)}", at ?? UiRect.Center(CardSize.X, CardSize.Y),
            Panel("panel_inner", StretchAcross(new UiRect(), 0.525f, 0.94f, 16f), Picture(picture, UiRect.Fill(4f, -1f, 4f, -7f))),
            Text(title, 32f, StretchAcross(new UiRect(), 0.34f, 0.525f, 18f)),
            button);
    }

    /// <summary>Stretches the rectangle across a card. Bottom and top are fractions of the card's height.</summary>
    private static UiRect StretchAcross(UiRect rect, float bottom, float top, float margin)
    {
        rect.Pivot = new Vector2(0.5f);
        (rect.AnchorMin, rect.AnchorMax) = (new Vector2(0f, bottom), new Vector2(1f, top));
        (rect.OffsetMin, rect.OffsetMax) = (new Vector2(margin, 0f), new Vector2(-margin, 0f));
        return rect;
    }

    /// <summary>Returns a scrolling list of cells. To show a changing value in a cell, use a <see cref="LiveText"/>.</summary>
    /// <param name="rows">Called each time the list is shown or refreshed with <see cref="AutoRefreshExtension.Refresh"/>.</param>
    /// <param name="size">Cell size before scaling to the column width. Ignored if there is only one column.</param>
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
