using System.Collections;
using Nimbrel.LocalizationSystem;

namespace Game.Tests.Framework;

/// <summary>Tests that a series of automatic popups always finishes.</summary>
public sealed class ShowerTests : IDisposable
{
    private readonly Host host = new Host().StartGame();
    private readonly List<string> events = [];

    public ShowerTests() => LocalizationManager.SetLanguage("en");

    public void Dispose() => host.Dispose();

    private static ViewAnim Popup => ViewResources.Instance.GetViewForce("popup rewards received")!;

    [Fact]
    public void Automatic_popups_open_one_after_another_even_if_one_of_them_throws()
    {
        var chain = NimbrelRx.RunRoutine(Shower.RunInOrder(
        [
            () => throw new InvalidOperationException("before"),
            () => Shower.Run(Fails()),
            () => null,
            () => Shower.Run(Shower.WaitUntilClosed("popup rewards received")),
            () => Shower.Show(() => null).OnFinish(shown => events.Add($"none {shown.Result}")),
            () => Shower.Show(Open).OnFinish(shown => events.Add($"one {shown.Result}")),
            () => WaitToken.CreateHasResulted().OnFinish(_ => events.Add("last")),
        ]))!;
        host.Run(1);
        Assert.Equal("none False", events.TakeAll(", "));
        Popup.Close();
        host.Run(1);
        Assert.Equal(("one True, last", true), (events.TakeAll(", "), chain.IsDone));
        Assert.Equal(2, host.Errors.Count());

        static IEnumerator Fails()
        {
            yield return null;
            throw new InvalidOperationException("in the middle");
        }
    }

    [Fact]
    public void No_further_automatic_popups_open_after_a_scene_change()
    {
        var shower = Shower.Run(Steps());
        host.Frame();
        Scenes.Load("elsewhere", new SceneTemplate(() => []));
        host.Run(0.5);
        Assert.Equal((true, ""), (shower.IsFinished, events.TakeAll()));

        IEnumerator Steps()
        {
            yield return Shower.WaitUntilClosed(Open());
            events.Add("next step");
        }
    }

    private static ViewAnim Open()
    {
        Popup.Open();
        return Popup;
    }
}
