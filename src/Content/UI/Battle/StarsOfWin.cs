using System.Collections;

namespace Vantoria.Content.UI;

/// <summary>The victory screen's stars, one for each difficulty on which the level was beaten.</summary>
internal sealed class StarsOfWin : Component
{
    /// <summary>Unscaled seconds before the first star appears, and between one star and the next.</summary>
    private const float Delay = 0.1f, Interval = 0.25f;

    /// <summary>Size of the socket of an unearned star, as a fraction of the size of an earned star.</summary>
    private const float SocketScale = 0.52f;

    private readonly List<StarObject> stars = [];

    /// <summary>True if the current battle has stars. Only campaign levels do.</summary>
    public static bool AreShown => Scenes.Current.Name == BattleScenes.Campaign;

    protected override void OnWake()
    {
        for (var i = 0; i < 3; i++)
        {
            // Place the stars in an arc around the ship. The middle one is smaller, because it is between the ship and the top bar.
            var (size, x, y) = i == 1 ? (150f, 0f, 58f) : (206f, (i - 1) * 244f, -24f);
            var glow = Kit.Picture("fx/soft_circle", UiRect.Fill(-0.08f * size), Color.Hex("#ffe070c8"));
            var earned = Kit.Group("earned", UiRect.Fill(), glow, Kit.Picture("ui/star_full", UiRect.Fill())).With(new Landing());
            var light = new LightBurst { Reach = 240f, Sparks = 18 };
            var socket = Kit.Picture("ui/star_socket", UiRect.Center(size * SocketScale, size * SocketScale), Color.White.WithAlpha(0.55f));
            var star = Kit.Group("star", UiRect.Center(size, size, x, y), socket, earned, new SceneObject("light") { UiRect.Center(), light });
            star.Transform.LocalRotation = (i - 1) * -12f;
            var name = Kit.Text(DifficultTable.GetKeyUILocalization((DifficultType)i), 30f, UiRect.Center(150f, 40f, x, y));
            Object.With(star, name);
            stars.Add(new(earned, light, name, y, size));
        }
    }

    protected override void OnEnabled()
    {
        foreach (var star in stars) star.Earned.Active = false;
        foreach (var part in Object.Children) part.Active = AreShown;
        if (AreShown) PlaceNames();
    }

    /// <summary>Starts the animation of the stars. Called when the victory screen has opened.</summary>
    public void Play()
    {
        if (AreShown) StartRoutine(DropStars());
    }

    private static bool IsEarned(int star) => CampaignLevelDI.GetLevelCompleted(GlobalVariable.campaignLevelSelected, (DifficultType)star);

    /// <summary>Moves the name of each difficulty to the lower end of its star, or of the smaller socket.</summary>
    private void PlaceNames()
    {
        for (var i = 0; i < stars.Count; i++)
        {
            var (star, isEarned) = (stars[i], IsEarned(i));
            star.Name.Rect!.AnchoredPosition = star.Name.Rect.AnchoredPosition with
            {
                Y = star.Y - star.Size * 0.5f * (isEarned ? 1f : SocketScale) - 14f,
            };
            star.Name.Label().Color = isEarned ? Color.White : Kit.Soft;
        }
    }

    private IEnumerator DropStars()
    {
        yield return new WaitRealSeconds(Delay);
        var landed = 0;
        for (var i = 0; i < stars.Count; i++)
        {
            if (!IsEarned(i)) continue;
            stars[i].Earned.Active = true;
            stars[i].Light.Play();
            new SoundData("UI", $"Star {++landed}").Play();
            yield return new WaitRealSeconds(Interval);
        }
    }

    /// <param name="Y">Y position of the star's centre.</param>
    /// <param name="Size">Size of the star once it is earned.</param>
    private sealed record StarObject(SceneObject Earned, LightBurst Light, SceneObject Name, float Y, float Size);
}
