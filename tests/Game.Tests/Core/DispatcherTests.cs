using Nimbrel.RxSystem;

namespace Game.Tests.Core;

public class DispatcherTests
{
    [Fact]
    public void Before_the_dispatcher_exists_everything_waits_for_its_first_frame()
    {
        using var host = new Host();
        var heard = new List<string>();
        var subject = new Subject<string>();
        subject.Subscribe(heard.Add);

        NimbrelRx.RunAction(() => heard.Add("action"));
        subject.Emit("emission");
        WaitToken.CreateHasResulted().OnFinish(_ => heard.Add("token"));
        NimbrelRx.RunFunc(() => 5).OnFinish(t => heard.Add($"function {t.Result}"));
        Assert.Null(NimbrelRx.RunRoutine(Routine()));
        Assert.False(NimbrelRx.IsMainThread);
        Assert.Empty(heard);

        host.StartGame();
        Assert.Equal(["action", "emission", "token", "function 5", "routine"], heard);

        System.Collections.IEnumerator Routine()
        {
            heard.Add("routine");
            yield break;
        }
    }
}
