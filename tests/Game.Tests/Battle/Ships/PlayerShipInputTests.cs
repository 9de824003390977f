using Game.Tests.Battle.Campaign;

namespace Game.Tests.Battle.Ships;

public class PlayerShipInputTests
{
    [Fact]
    public void The_mouse_cursor_is_hidden_only_while_it_steers_the_ship()
    {
        using var fight = new CampaignFight();
        var (field, button) = (new Vector2(360f, 600f), Scenes.Find<ButtonPauseInGame>()!.buttonPause.Object.Rect!.ScreenPosition);
        bool IsCursorHiddenAfter(TouchPhase phase, Vector2 at)
        {
            Input.FeedTouch(0, phase, at);
            fight.Host.Frame();
            return Input.HidesCursor;
        }

        Assert.False(IsCursorHiddenAfter(TouchPhase.Moved, field));
        Assert.True(IsCursorHiddenAfter(TouchPhase.Began, field));
        Assert.True(IsCursorHiddenAfter(TouchPhase.Moved, field + Vector2.UnitX));
        Assert.False(IsCursorHiddenAfter(TouchPhase.Moved, button));
        Assert.True(IsCursorHiddenAfter(TouchPhase.Moved, field));
        Assert.False(IsCursorHiddenAfter(TouchPhase.Ended, field));

        Assert.True(IsCursorHiddenAfter(TouchPhase.Began, field));
        fight.Press(Input.BackKey);
        Assert.True(fight.Pause.viewAnim.IsOpen);
        Assert.False(Input.HidesCursor);
    }
}
