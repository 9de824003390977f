using System.Collections;

namespace Vantoria.Gallery;

/// <summary>Routines and clocks, with a slider for the time scale.</summary>
public static class ClocksPage
{
    [Scene("Gallery/clocks")]
    public static readonly SceneTemplate Scene = new(() =>
    [
        new SceneObject("page")
        {
            new GalleryPage
            {
                About = "Game time bends with the time scale; real time does not.",
                Steps =
                [
                    new("wait a second of game time at half speed", HalfSpeed),
                ],
            },
        },
    ]);

    private static IEnumerator HalfSpeed()
    {
        Time.Scale = 0.5f;
        var start = Time.UnscaledNow;
        yield return new WaitSeconds(1f);
        Time.Scale = 1f;
        Expect.That(MathF.Abs(Time.UnscaledNow - start - 2f) < 0.1f, "a game second at half speed to take two real ones");
    }
}
