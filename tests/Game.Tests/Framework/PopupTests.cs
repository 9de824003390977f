using Nimbrel.LocalizationSystem;
using Nimbrel.PopupNotify;

namespace Game.Tests.Framework;

public class PopupTests : IDisposable
{
    private readonly Host host = new Host().StartGame();
    private readonly PopupYesNo question;
    private string answers = "";

    public PopupTests()
    {
        LocalizationManager.SetLanguage("en");
        question = PopupYesNo.Default;
    }

    public void Dispose() => host.Dispose();

    private static void Tap(SceneObject button)
    {
        Input.FeedTouch(0, TouchPhase.Began, button.Rect!.ScreenPosition);
        Input.FeedTouch(0, TouchPhase.Ended, button.Rect!.ScreenPosition);
    }

    private SceneObject Button(string text) =>
        question.Object.GetAllInChildren<Button>(includeInactive: true)
            .Single(x => x.Object.GetInChildren<Label>(includeInactive: true)!.Text == text).Object;

    [Fact]
    public void A_double_click_on_an_answer_does_not_also_answer_the_next_question()
    {
        question.Show_L("ban co muon thoat khong", () =>
        {
            answers += question.ViewAnimAttached.IsClosing ? "yes " : "too early ";
            question.Show("Why?", "Really?", () => answers += "really ", () => answers += "no ");
        }, TextGroup.UI, null);
        host.Frame();
        Assert.Equal(("Notice", "Do you want to leave the game?"), (question.m_textTitle.m_textUI.Text, question.m_textContent.m_textUI.Text));
        Tap(Button("Yes"));
        host.Run(0.25);
        Assert.Equal("", answers);
        Tap(Button("Yes"));
        host.Run(0.1);
        Tap(Button("Yes"));
        host.Run(0.5);
        Assert.Equal(("yes ", "Why?", true), (answers, question.m_textTitle.m_textUI.Text, question.ViewAnimAttached.IsOpened));
        foreach (var text in (string[])["No", "No", "Yes"])
        {
            Tap(Button(text));
            host.Run(0.05);
        }
        host.Run(0.5);
        Assert.Equal(("yes no ", true), (answers, question.ViewAnimAttached.IsClosed));
    }

    [Fact]
    public void PopupYesNo_calls_only_the_actions_of_the_current_question()
    {
        question.Show("first", () => answers += "first ", null);
        question.Show("second", () => answers += "second ", null);
        question.Close();
        question.ButtonYes_OnClick();
        question.Show("third", null, () => answers += "no ");
        question.ButtonYes_OnClick();
        question.Show("fourth", () => answers += "fourth", null);
        question.ButtonYes_OnClick();
        Assert.Equal("fourth", answers);
    }

    [Fact]
    public void Shared_popups_are_available_in_every_scene()
    {
        var notice = PopupNotifySmall.Default;
        var second = Resources.Load<Template>("Nimbrel/PopupYesNo")!.CreateObject();
        Scenes.Load("next", new SceneTemplate(() => []));
        host.Frame();
        Assert.Equal((question, notice, false), (PopupYesNo.Default, PopupNotifySmall.Default, second.IsAlive()));
        question.Object.DestroyNow();
        Assert.NotSame(question, PopupYesNo.Default);

        notice.Show_L("ban co muon thoat khong", TextGroup.UI);
        host.Run(0.5);
        Assert.Equal(("Notice", "Do you want to leave the game?", true), (notice.textTitle.Text, notice.textContent.Text, notice.ViewAnim.IsOpened));
    }
}
