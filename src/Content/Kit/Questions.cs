using Nimbrel.PopupNotify;

namespace Vantoria.Content;

/// <summary>The yes-or-no popup and the notice popup that the whole game shares.</summary>
public static class Questions
{
    [Template("Nimbrel/PopupYesNo")]
    public static readonly Template<PopupYesNo> YesNo = new(() =>
    {
        var content = Content();
        var no = Kit.Button("khong", tone: Tone.Blue, at: UiRect.At(Align.BottomLeft, 46f, 40f, 232f, 96f));
        var yes = Kit.Button("co", tone: Tone.Amber, at: UiRect.At(Align.BottomRight, -46f, 40f, 232f, 96f));
        var window = Kit.Popup("Notice", 580f, 430f, hasClose: false, content, no, yes);
        var popup = new PopupYesNo
        {
            m_isDefault = true,
            m_textTitle = WithKey(window.Find("content/title")!, "Notice"),
            m_textContent = new(content.Require<Label>(), ""),
            m_textNo = WithKey(no, "khong"),
            m_textYes = WithKey(yes, "co"),
        };
        no.Require<Button>().Clicked.Add(popup.ButtonNo_OnClick);
        yes.Require<Button>().Clicked.Add(popup.ButtonYes_OnClick);
        window.Require<Canvas>().Order = CanvasOrder.Question;
        return window.With(popup).BackTaps(no);
    });

    [Template("Nimbrel/PopupNotifySmall")]
    public static readonly Template<PopupNotifySmall> Notice = new(() =>
    {
        var content = Content();
        var window = Kit.Popup("Notice", 580f, 430f, content, Kit.Button("ok", at: UiRect.At(Align.Bottom, 0f, 40f, 232f, 96f)).WithCloseAction());
        window.Require<Canvas>().Order = CanvasOrder.Question;
        return window.With(new PopupNotifySmall
        {
            textTitle = window.Find("content/title")!.Require<Label>(),
            textContent = content.Require<Label>(),
            defaultTitle = "Notice",
        });
    });

    private static SceneObject Content() => new("text")
    {
        UiRect.Fill(50f, 150f, 50f, 100f), new Label { Size = 34f, MinSize = 24f, Font = Font.Bold, LineSpacing = 1f },
    };

    private static PopupYesNo.ElementTextUI WithKey(SceneObject x, string key) => new(x.GetInChildren<Label>()!, key) { m_isKeyLanguage = true };
}
