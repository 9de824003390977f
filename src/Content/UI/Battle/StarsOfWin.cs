using System.Collections;

namespace Vantoria.Content.UI;

/// <summary>The victory screen's stars, one for each difficulty on which the level was beaten. The star of this battle falls into place.</summary>
internal sealed class StarsOfWin : Component
{
    /// <summary>Unscaled seconds before the star falls, and while it falls. It lands before the rewards of a first win cover the screen.</summary>
    private const float Delay = 0.1f, FallSeconds = 0.16f;

    /// <summary>Dims the sockets, so that the earned stars stand out.</summary>
    private static readonly Color SocketTint = Color.White.WithAlpha(0.65f);

    private readonly List<StarObject> stars = [];

    /// <summary>True if the current battle has stars. Only campaign levels do.</summary>
    public static bool AreShown => Scenes.Current.Name == BattleScenes.Campaign;

    protected override void OnWake()
    {
        for (var i = 0; i < 3; i++)
        {
            var (size, x, y) = i == 1 ? (140f, 0f, 12f) : (128f, (i - 1) * 226f, -4f);
            var glow = Kit.Picture("fx/soft_circle", UiRect.Fill(-0.08f * size), Color.Hex("#ffe070c8"));
            var earned = Kit.Group("earned", UiRect.Fill(), glow, Kit.Picture("ui/star_full", UiRect.Fill()));
            var light = new LightBurst { Reach = 240f, Sparks = 18 };
            var star = Kit.Group("star", UiRect.Center(size, size, x, y), Kit.Picture("ui/star_socket", UiRect.Fill(0.06f * size), SocketTint), earned,
                new SceneObject("light") { UiRect.Center(), light });
            star.Transform.LocalRotation = (i - 1) * -12f;
            var name = Kit.Text(DifficultTable.GetKeyUILocalization((DifficultType)i), 31f, UiRect.Center(150f, 40f, x, y - size * 0.5f));
            Object.With(star, name);
            stars.Add(new(earned, light));
        }
    }

    protected override void OnEnabled()
    {
        for (var i = 0; i < stars.Count; i++) stars[i].Earned.Active = i != StarOfBattle && IsEarned(i);
        foreach (var part in Object.Children) part.Active = AreShown;
    }

    /// <summary>Drops the star of this battle. Called when the victory screen has opened.</summary>
    public void Play()
    {
        if (AreShown) StartRoutine(DropStar(stars[StarOfBattle]));
    }

    private static int StarOfBattle => (int)GlobalVariable.Battle.difficult;

    private static bool IsEarned(int star) => CampaignLevelDI.GetLevelCompleted(GlobalVariable.campaignLevelSelected, (DifficultType)star);

    private IEnumerator DropStar(StarObject star)
    {
        yield return new WaitRealSeconds(Delay);
        star.Earned.Active = true;
        star.Earned.Transform.LocalScale = new Vector2(2.4f);
        star.Earned.Transform.DoScale(1f, FallSeconds).SetEase(Ease.InQuad).SetUnscaled();
        yield return new WaitRealSeconds(FallSeconds);
        star.Earned.Transform.KillTweens();
        star.Earned.Transform.LocalScale = Vector2.One;
        star.Earned.Transform.DoPunchScale(new Vector2(0.4f), 0.5f, 5).SetUnscaled();
        star.Light.Play();
        new SoundData("UI", $"Star {stars.Count(x => x.Earned.Active)}").Play();
    }

    private sealed record StarObject(SceneObject Earned, LightBurst Light);
}
