namespace Vantoria.Content.UI;

/// <summary>The dazed boss on the victory screen.</summary>
internal static class BeatenBoss
{
    public static readonly Vector2 Size = new(390f, 300f);

    /// <summary>Id of the boss of the current battle. Null if the battle has none, or several.</summary>
    private static string? BossId => Scenes.Current.Name switch
    {
        BattleScenes.Campaign => BossLevels.GetBossId(GlobalVariable.campaignLevelSelected),
        BattleScenes.BossMode => BossModeTable.GetRowById(GlobalVariable.bossLevelSelected)?.BossId,
        _ => null,
    };

    /// <summary>Returns the beaten boss. Null after battles without a boss.</summary>
    public static SceneObject? Build()
    {
        if (BossId is not { } id || Art.Find($"boss/{id}") is not { } picture) return null;
        var body = Kit.Group("body", UiRect.Center(Size.X, Size.Y), Kit.Picture(picture, UiRect.Fill(), Color.Hex("#d4cdf0")), DazedEyes(id),
            new DizzyStars());
        body.Transform.LocalRotation = -9f;
        return Kit.Group("boss", UiRect.Center(0f, 0f), body).With(new Hover { Amplitude = 5f, Speed = 1.3f });
    }

    /// <summary>Returns spirals over the boss's eyes. Null if the eyes are too small and too far apart.</summary>
    private static SceneObject? DazedEyes(string id)
    {
        var eyes = BossShadow.Eyes(id, Size);
        var (width, height) = (eyes.Rect!.Size.X, eyes.Rect.Size.Y);
        var count = width < 1.2f * height ? 1 : width < 3f * height ? 2 : 0;
        if (count == 0) return null;
        eyes.Require<Image>().Enabled = false;
        var size = MathF.Min(0.38f * width, 0.8f * height) * (count == 1 ? 1.6f : 1f);
        for (var i = 0; i < count; i++)
        {
            var x = count == 1 ? 0f : (i - 0.5f) * 0.46f * width;
            eyes.Add(Kit.Picture("ui/eye_dazed", UiRect.Center(size, size, x)).With(new Turn { degreesPerSecond = i == 0 ? -150f : 150f }));
        }
        return eyes;
    }

    /// <summary>Stars that circle above the boss's head.</summary>
    private sealed class DizzyStars : Component
    {
        private const int Count = 5;
        private const float TurnsPerSecond = 0.35f;

        private readonly SceneObject[] stars = [.. Enumerable.Range(0, Count).Select(_ => Kit.Picture("item/star", UiRect.Center(46f, 46f)))];

        protected override void OnWake() => Object.With(stars);

        protected override void OnUpdate()
        {
            for (var i = 0; i < Count; i++)
            {
                var (sin, cos) = MathF.SinCos(MathF.Tau * (Time.UnscaledNow * TurnsPerSecond + i / (float)Count));
                stars[i].Rect!.AnchoredPosition = new Vector2(cos * Size.X * 0.26f, Size.Y * 0.36f - sin * 24f);
                // Stars at the back of the circle are farther away.
                stars[i].Transform.LocalScale = new Vector2(0.8f + 0.25f * sin);
            }
        }
    }
}
