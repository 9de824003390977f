using Game.Tests.Battle.Campaign;

namespace Game.Tests.Battle.Ships;

public class PlayerShipInputTests
{
    [Fact]
    public void The_arrow_is_away_only_while_it_steers_the_ship()
    {
        using var fight = new CampaignFight();
        var (field, button) = (new Vector2(360f, 600f), Scenes.Find<ButtonPauseInGame>()!.buttonPause.Object.Rect!.OnScreen);
        bool IsAwayAfter(TouchPhase phase, Vector2 at)
        {
            Input.FeedTouch(0, phase, at);
            fight.Host.Frame();
            return Input.HidesCursor;
        }

        Assert.False(IsAwayAfter(TouchPhase.Moved, field));
        Assert.True(IsAwayAfter(TouchPhase.Began, field));
        Assert.True(IsAwayAfter(TouchPhase.Moved, field + Vector2.UnitX));
        Assert.False(IsAwayAfter(TouchPhase.Moved, button));
        Assert.True(IsAwayAfter(TouchPhase.Moved, field));
        Assert.False(IsAwayAfter(TouchPhase.Ended, field));

        Assert.True(IsAwayAfter(TouchPhase.Began, field));
        fight.Press(Input.BackKey);
        Assert.True(fight.Pause.viewAnim.IsOpen);
        Assert.False(Input.HidesCursor);
    }
}
