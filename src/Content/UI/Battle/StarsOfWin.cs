using System.Collections;

namespace Vantoria.Content.UI;

/// <summary>The victory screen's stars, one for each difficulty on which the level was beaten.</summary>
internal sealed class StarsOfWin : Component
{
    /// <summary>Unscaled seconds before the first star appears, and between one star and the next.</summary>
    private const float Delay = 0.1f, Interval = 0.25f;

    private readonly List<(SceneObject Star, LightBurst Light)> stars = [];

    /// <summary>True if the current battle has stars. Only campaign levels do.</summary>
    public static bool AreShown => Scenes.Current.Name == BattleScenes.Campaign;

    protected override void OnWake()
    {
        for (var i = -1; i <= 1; i++)
        {
            // Place the stars in an arc around the ship.
            var (size, y) = i == 0 ? (122f, 66f) : (150f, -24f);
            var glow = Kit.Picture("fx/soft_circle", UiRect.Fill(-0.08f * size), Color.Hex("#ffe070c8"));
            var star = Kit.Group("earned", UiRect.Fill(), glow, Kit.Picture("ui/star_full", UiRect.Fill())).With(new Landing());
            var light = new LightBurst { Reach = 200f, Sparks = 18 };
            var starObject = Kit.Group("star", UiRect.Center(size, size, i * 258f, y), Kit.Picture("ui/star_socket", UiRect.Fill()), star,
                new SceneObject("light") { UiRect.Center(), light });
            starObject.Transform.LocalRotation = i * -12f;
            Object.Add(starObject);
            var labelRect = UiRect.Center(150f, 36f, i * 258f, y - (i == 0 ? 70f : 90f));
            Object.Add(Kit.Text(DifficultTable.GetKeyUILocalization((DifficultType)(i + 1)), 27f, labelRect));
            stars.Add((star, light));
        }
    }

    protected override void OnEnabled()
    {
        foreach (var (star, _) in stars) star.Active = false;
        foreach (var starObject in Object.Children) starObject.Active = AreShown;
    }

    /// <summary>Starts the animation of the stars. Called when the victory screen has opened.</summary>
    public void Play()
    {
        if (AreShown) StartRoutine(DropStars(GlobalVariable.campaignLevelSelected));
    }

    private IEnumerator DropStars(int level)
    {
        yield return new WaitRealSeconds(Delay);
        var landed = 0;
        for (var i = 0; i < stars.Count; i++)
        {
            if (!CampaignLevelDI.GetLevelCompleted(level, (DifficultType)i)) continue;
            stars[i].Star.Active = true;
            stars[i].Light.Play();
            new SoundData("UI", $"Star {++landed}").Play();
            yield return new WaitRealSeconds(Interval);
        }
    }
}
