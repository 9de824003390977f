using static Game.Tests.Threads;

namespace Game.Tests.Core;

public sealed class SubjectTests : IDisposable
{
    private readonly Host host = new Host().StartGame();
    private readonly Subject<int> subject = new();
    private readonly List<string> events = [];

    public void Dispose() => host.Dispose();

    private Disposable Subscribe(string name, Action<int>? then = null) => subject.Subscribe(value =>
    {
        events.Add($"{name}{value}");
        then?.Invoke(value);
    })!;

    private string NewEvents() => events.TakeAll();

    [Fact]
    public void A_new_observer_takes_the_most_recently_freed_position_in_the_call_order()
    {
        var a = Subscribe("a");
        var b = Subscribe("b");
        var c = Subscribe("c");
        b.Dispose();
        b.Dispose();
        var d = Subscribe("d");
        subject.Emit(1);
        Assert.Equal("a1 d1 c1", NewEvents());
        a.Dispose();
        c.Dispose();
        Subscribe("e");
        Subscribe("f");
        Subscribe("g");
        subject.Emit(2);
        Assert.Equal("f2 d2 e2 g2", NewEvents());
        subject.Dispose();

        // Removing all observers must not change the order in which new ones are called.
        var fresh = new Subject();
        var all = new[] { "x", "y", "z" }.Select(name => fresh.Subscribe(() => events.Add(name))!).ToList();
        foreach (var one in all) one.Dispose();
        foreach (var name in new[] { "1", "2", "3" }) fresh.Subscribe(() => events.Add(name));
        fresh.Emit();
        Assert.Equal("1 2 3", NewEvents());
    }

    [Fact]
    public void Values_emitted_by_a_subscriber_are_delivered_after_the_current_value()
    {
        Disposable c = null!;
        Subscribe("a", value =>
        {
            if (value != 1) return;
            subject.Emit(2);
            Subscribe("new");
            c.Dispose();
            subject.Emit(3);
            events.Add("(a done)");
        });
        Subscribe("b", value =>
        {
            if (value == 1) subject.Emit(4);
            if (value == 2) subject.Emit(5);
        });
        c = Subscribe("c");
        subject.Emit(1);
        Assert.Equal("a1 (a done) b1 c1 a2 b2 c2 a3 b3 new3 a4 b4 new4 a5 b5 new5", NewEvents());
    }

    [Fact]
    public void Disposing_a_subject_during_an_emission_lets_the_emission_finish()
    {
        Subscribe("a", _ =>
        {
            subject.Dispose();
            subject.Emit(2);
        });
        Subscribe("b");
        subject.Emit(1);
        Assert.Equal("a1 b1", NewEvents());
        Assert.Null(subject.Subscribe(_ => { }));
        subject.Dispose();
        Assert.Equal(["Cannot Emit because disposed", "Cannot Emit because disposed"], host.Errors);
    }

    [Fact]
    public void An_exception_in_an_observer_does_not_affect_other_observers()
    {
        Subscribe("a", _ => throw new InvalidOperationException("deaf"));
        Subscribe("b");
        subject.Emit(1);
        subject.Emit(2);
        Assert.Equal("a1 b1 a2 b2", NewEvents());
        Assert.Equal(2, host.Logs.Count(e => e.Level == LogLevel.Exception));
    }

    [Fact]
    public void An_observer_cannot_subscribe_twice()
    {
        var observer = new ObserverAction<int>(value => events.Add($"{value}"));
        subject.Subscribe(observer);
        Assert.Null(subject.Subscribe(observer));
        subject.Emit(1);
        Assert.Equal("1", NewEvents());
        Assert.Equal("Cannot add an observer twice", Assert.Single(host.Errors));
    }

    [Fact]
    public void Values_from_other_threads_arrive_in_order_in_the_next_frame()
    {
        Subscribe("a", _ => Assert.True(NimbrelRx.IsMainThread));
        RunOnOtherThread(() =>
        {
            subject.Emit(1);
            subject.Emit(2);
        });
        subject.Emit(3);
        Assert.Equal("a3", NewEvents());
        host.Frame();
        Assert.Equal("a1 a2", NewEvents());
        Assert.Empty(host.Errors);
    }

    /// <summary>Emit must not wait for the main thread, because that could cause a deadlock.</summary>
    [Fact]
    public void A_subject_can_emit_on_another_thread_while_it_emits_on_the_main_thread()
    {
        Subscribe("a", value =>
        {
            if (value == 1) RunOnOtherThread(() => subject.Emit(2));
        });
        subject.Emit(1);
        host.Frame();
        Assert.Equal("a1 a2", NewEvents());
    }

    [Fact]
    public void A_subject_drops_its_observers_when_the_game_is_reset()
    {
        Subscribe("a");
        host.Dispose();
        using var next = new Host().StartGame();
        Subscribe("b");
        subject.Emit(1);
        Assert.Equal("b1", NewEvents());
    }

    [Fact]
    public void Emitting_from_many_threads_loses_no_values_and_does_not_deadlock()
    {
        var direct = new Subject<int>(onlyEmitOnMainThread: false);
        int sum = 0, handedOver = 0;
        direct.Subscribe(value =>
        {
            sum += value;
            subject.Emit(value);
        });
        subject.Subscribe(value => handedOver += value);
        var threads = Enumerable.Range(0, 8).Select(_ => new Thread(() =>
        {
            for (var i = 0; i < 1000; i++)
            {
                direct.Subscribe(static _ => { })!.Dispose();
                direct.Emit(1);
            }
        })).ToList();
        foreach (var thread in threads) thread.Start();
        Assert.True(host.RunUntilDone(() => threads.All(t => !t.IsAlive)), "The threads are stuck.");
        host.Frame();
        Assert.Equal((8000, 8000), (sum, handedOver));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void SubscribeOnce_calls_back_once_even_if_the_next_value_is_already_queued(bool untilDestroy)
    {
        var owner = host.Add(new SceneObject("owner"));
        // Emit 2 while 1 is still being delivered. The one-time observer below must receive only one of them.
        Subscribe("a", value =>
        {
            if (value == 1) subject.Emit(2);
        });
        if (untilDestroy) subject.SubscribeOnceUntilDestroy(Once, owner);
        else subject.SubscribeOnce(Once);
        var token = subject.WaitEmit();
        subject.Emit(1);
        subject.Emit(4);
        Assert.Equal("a1 once1 a2 a3 a4", NewEvents());
        Assert.Equal(1, token.Result);
        Assert.Empty(host.Errors);

        void Once(int value)
        {
            events.Add($"once{value}");
            subject.Emit(3);
        }
    }

    [Fact]
    public void A_subscription_bound_to_a_destroyed_object_receives_no_values()
    {
        var owner = host.Add(new SceneObject("owner"));
        subject.SubscribeUntilDestroy(value => events.Add($"{value}"), owner);
        subject.SubscribeOnceUntilDestroy(value => events.Add($"once{value}"), owner.Add<Owned>());
        var token = subject.WaitEmitUntilDestroy(owner);
        owner.DestroyNow();
        Assert.True(token.IsUnfinished);
        subject.Emit(1);
        Assert.Empty(events);
        Assert.True(token.IsCanceled);
        Assert.Null(subject.SubscribeUntilDestroy(_ => { }, owner));
        Assert.Equal("Cannot subscribe with object null!", Assert.Single(host.Errors));
    }

    private sealed class Owned : Component;

    [Fact]
    public void Disposables_are_disposed_in_the_order_in_which_they_were_added()
    {
        var all = new Disposables();
        var one = Subscribe("a").AddTo(all);
        Assert.False(all.Add(one));
        Assert.False(all.Add(null));
        Assert.Equal(1, all.Count);
        new DisposableAction(() => events.Add("second")).AddTo(all);
        new DisposableAction(() => events.Add("third")).AddTo(all);
        var broken = true;
        var last = new DisposableAction(() =>
        {
            if (broken) throw new InvalidOperationException();
            events.Add("last");
        }).AddTo(all);
        Assert.Throws<InvalidOperationException>(all.Dispose);
        Assert.Equal(4, all.Count);
        broken = false;
        all.Dispose();
        subject.Emit(1);
        Assert.Equal("second third last", NewEvents());
        Assert.Equal(0, all.Count);
        Assert.True(all.Add(last) && all.Remove(last) && !all.Contains(last));
    }

    [Fact]
    public void IntRx_emits_every_write_even_if_the_value_is_unchanged()
    {
        var hp = new IntRx { Value = 1 };
        hp.Subscribe(value =>
        {
            events.Add($"{value}");
            if (value == 2) hp.Value = 3;
            Assert.True(hp >= value);
        });
        hp.Subscribe(value => events.Add($"({value})"));
        hp.Value = 2;
        hp.Value = 3;
        Assert.Equal("2 (2) 3 (3) 3 (3)", NewEvents());
        Assert.Empty(host.Errors);
    }

    [Fact]
    public void Emitting_a_value_allocates_no_memory()
    {
        var sum = 0;
        subject.Subscribe(value => sum += value);
        subject.Emit(1);
        Assert.Equal(0, Host.MeasureAllocatedBytes(() =>
        {
            for (var i = 0; i < 100; i++) subject.Emit(1);
        }));
    }
}
