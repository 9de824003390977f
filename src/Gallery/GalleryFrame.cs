using System.Collections;
using Nimbrel.LocalizationSystem;
using Nimbrel.LocalizationSystem.LocalizationComponents;

namespace Vantoria.Gallery;

/// <summary>Frame around every page, with a back button and a menu of <see cref="GalleryStep"/>s.</summary>
public static class GalleryFrame
{
    public const float Height = 92f;

    /// <summary>Adds the frame to every page that is loaded from now on.</summary>
    public static void Install() => Scenes.Loaded += scene =>
    {
        if (scene.Find<GalleryPage>() is not { } page) return;
        if (LocalizationManager.CurrentLanguageId is null) LocalizationManager.SetLanguage("en");
        scene.Add(Build(GalleryPage.NameOf(scene.Name), page));
    };

    private static SceneObject Build(string name, GalleryPage page)
    {
        var group = new UiGroup();
        var steps = new SceneObject("steps")
        {
            group,
            UiRect.At(Align.TopRight, -12f, -Height - 12f, 560f),
            new Image { Sprite = Art.Sprite("ui/panel") },
            new VerticalLayout { Spacing = 10f, Padding = new Padding(18f, 20f), ChildWidth = ChildSize.Expand },
            Kit.Note($"{page.About}", 24f, align: Align.Center),
        };
        foreach (var step in page.Steps) steps.Add(StepButton(page, step, group));
        steps.Active = false;
        return new SceneObject("frame")
        {
            new Canvas { Order = CanvasOrder.Loading - 1 },
            new BackToList { Enabled = !page.TakesBackKey },
            Kit.Panel("panel_dark", UiRect.Fill(-20f, FrameRenderer.ReferenceSize.Y - Height - 8f, -20f, -30f),
                Kit.Text($"{TextLocalization.UpperCaseFirstChar(name)}", 40f, UiRect.Center(y: -12f)),
                Kit.RoundButton("icon/back", BackToList.Go, at: UiRect.At(Align.Left, 36f, -12f, 68f, 72f)),
                Kit.RoundButton("icon/play", () => Toggle(steps), Tone.Green, UiRect.At(Align.Right, -36f, -12f, 68f, 72f))),
            steps,
        };
    }

    private static void Fade(UiGroup veil, float to)
    {
        Tweens.Kill(veil);
        veil.BlocksTouches = to >= 1f;
        veil.DoFade(to, 0.2f).SetUnscaled();
    }

    private static void Toggle(SceneObject steps)
    {
        steps.Active = !steps.Active;
        if (!steps.Active) return;
        steps.Transform.KillTweens();
        steps.Transform.LocalScale = new Vector2(0.7f);
        steps.Transform.DoScale(1f, 0.25f).SetEase(Ease.OutBack).SetUnscaled();
    }

    private static SceneObject StepButton(GalleryPage page, GalleryStep step, UiGroup veil)
    {
        var button = Kit.Button($"{TextLocalization.UpperCaseFirstChar(step.Name)}", tone: Tone.Grey, at: UiRect.Center(520f, 74f));
        var image = button.Require<Image>();
        button.Require<Button>().Clicked.Add(() => page.StartRoutine(Play()));
        return button;

        // The button is blue while the step runs, then green, or red if the step has failed.
        IEnumerator Play()
        {
            image.Sprite = Art.Sprite("ui/button_blue");
            var failed = false;
            void OnLogWritten(LogEntry entry) => failed |= entry.Level == LogLevel.Exception && entry.Context == page;
            Log.Written += OnLogWritten;
            Fade(veil, 0.12f);
            try
            {
                yield return page.Play(step);
            }
            finally
            {
                Log.Written -= OnLogWritten;
            }
            Fade(veil, 1f);
            image.Sprite = Art.Sprite(failed ? "ui/button_red" : "ui/button_green");
        }
    }

    private sealed class BackToList : Component
    {
        public static void Go() => Scenes.Load(GalleryList.SceneName);

        protected override void OnUpdate()
        {
            if (Input.IsKeyDown(Input.BackKey) && BackManager.Topmost is null) Go();
        }
    }
}
