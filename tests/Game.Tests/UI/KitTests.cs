using Nimbrel.LocalizationSystem;
using Nimbrel.PopupNotify;
using Nimbrel.UI;

namespace Game.Tests.UI;

/// <summary>Tests the UI elements that all screens share.</summary>
public sealed class KitTests : IDisposable
{
    private readonly Host host = new Host().StartGame();

    public KitTests() => LocalizationManager.SetLanguage("en");

    public void Dispose() => host.Dispose();

    private void PressBack() => host.Press(Input.BackKey);

    private ViewAnim Open(SceneObject popup)
    {
        host.Add(popup);
        var view = popup.Require<ViewAnim>();
        view.Open();
        host.Run(0.5);
        return view;
    }

    [Fact]
    public void The_back_key_closes_the_topmost_popup_first()
    {
        var back = Open(Kit.Popup("shop", 500f, 500f));
        var front = Open(Kit.Popup("settings", 500f, 500f));
        PressBack();
        Assert.True(front.IsClosing && back.IsOpen);
        host.Run(0.5);
        PressBack();
        Assert.True(back.IsClosing);
    }

    [Fact]
    public void The_back_key_does_nothing_if_the_close_button_is_disabled()
    {
        var popup = Kit.Popup("shop", 500f, 500f);
        var view = Open(popup);
        popup.Find("content/close")!.Require<Button>().Interactable = false;
        PressBack();
        Assert.True(view.IsOpened);

        var answers = "";
        PopupYesNo.Default.Show("Leave?", () => answers += "yes", () => answers += "no");
        host.Run(0.5);
        PressBack();
        PressBack();
        Assert.Equal("no", answers);
        Assert.True(view.IsOpened);
    }

    [Fact]
    public void Opening_a_popup_again_brings_it_to_the_front()
    {
        var first = Open(Kit.Popup("shop", 500f, 500f));
        Open(Kit.Popup("settings", 500f, 500f));
        first.Open();
        Assert.Equal(first.Object, Ui.TopmostAt(Ui.ScreenCenter)!.GetInParents<ViewAnim>()!.Object);
    }

    [Fact]
    public void Literal_strings_are_translated_and_interpolated_strings_are_not()
    {
        var part = Kit.Button("shop");
        host.Add(new SceneObject("screen") { new Canvas() }.With(part));
        host.Frame();
        Assert.Equal("Shop", part.Label().Text);
        LocalizationManager.SetLanguage("vi");
        Assert.Equal("Cửa hàng", part.Label().Text);
        part.SetText(new UiText("level x", 12));
        Assert.Equal("Màn 12", part.Label().Text);
        part.SetText($"shop {1234.5f:#,##0.#}");
        LocalizationManager.SetLanguage("en");
        Assert.Equal("shop 1,234.5", part.Label().Text);
        Assert.Equal("1250000", part.SetText(1_250_000).Label().Text);
    }

    [Fact]
    public void A_list_reuses_its_cells_when_the_order_of_its_rows_changes()
    {
        List<string> rows = ["a", "b", "c"];
        var created = "";
        var list = Kit.Cells(UiRect.Fill(), () => rows, row =>
        {
            created += row;
            return new SceneObject(row) { UiRect.Center(50f, 50f) };
        });
        var screen = new SceneObject("screen") { new Canvas() }.With(list);
        host.Add(screen);
        rows = ["c", "d", "a"];
        list.Refresh();
        Assert.Equal("c d a", string.Join(" ", list.Find("content")!.Children.Select(cell => cell.Name)));
        rows.Add("e");
        screen.Active = false;
        screen.Active = true;
        Assert.Equal("abcde", created);
    }

    [Fact]
    public void A_price_button_is_grey_while_the_player_cannot_pay()
    {
        var (gems, changed) = (100f, new Subject());
        var price = Kit.PriceButton("gem", 80f, new Holdings(_ => gems, listen => changed.Subscribe(listen)), () => { gems -= 80f; changed.Emit(); });
        var screen = new SceneObject("screen") { new Canvas() }.With(price);
        host.Add(screen);
        for (var taps = 0; taps < 3; taps++) price.Require<Button>().Click();
        Assert.Equal((20f, true), (gems, price.Require<GreyEffect>().IsGrey));
        screen.Active = false;
        gems = 500f;
        screen.Active = true;
        price.Require<Button>().Click();
        Assert.Equal(420f, gems);

        // A grey button that still accepts taps must look like other grey buttons.
        var (grey, frame) = (price.Require<GreyEffect>(), price.Require<Image>());
        var lit = frame.Sprite;
        (grey.m_deactiveButtonWhenGrey, grey.IsGrey) = (false, true);
        Assert.Equal((Art.Sprite("ui/button_small_grey"), true), (frame.Sprite, price.Require<Button>().Interactable));
        grey.IsGrey = false;
        Assert.Equal(lit, frame.Sprite);
    }
}
