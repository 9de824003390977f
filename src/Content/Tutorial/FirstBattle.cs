using Vantoria.Content.UI;
using Vantoria.Tutorial;

namespace Vantoria.Content.Tutorial;

/// <summary>Scene of a new player's first battle. Its waves are in "Levels/Tutorial.txt".</summary>
public static class FirstBattle
{
    /// <summary>Fraction of damage that the boss ignores, so that it is not defeated too quickly.</summary>
    private const float BossArmour = 0.85f;

    [Scene(TutorialModeManager.SceneName)]
    public static readonly SceneTemplate Scene = new(Build);

    public static SceneObject[] Build()
    {
        // New players are not offered video ads.
        var screen = new BattleScreen { Win = { offersVideo = false } };
        // The first battle is a prologue to level 1, so the button must not say "Next level".
        screen.Win.buttonNext.Object.SetText(new UiText("level x", 1));
        var prompt = new SceneObject("first touch") { new TouchPrompt() };
        var (promptText, hand) = (TouchPromptLook.Words(prompt), TouchPromptLook.Hand(prompt));
        var battle = new TutorialModeManager
        {
            parts = screen.Parts,
            listWaveTemplate = [.. WaveTemplates.OfBattle("Tutorial"), BossWaves.Of("boss_1", BossArmour)],
            introMove = hand,
        };
        var hint = new PickupHint(screen.Waves);
        return
        [
            .. Skies.BuildBattle(Skies.PickLevel(), Skies.GetTune(1)),
            .. screen.Build(battle),
            new SceneObject("first battle") { screen.Spawner, battle },
            prompt,
            new SceneObject("opening")
            {
                TouchPromptLook.HideDuringPrompt(prompt, screen.Gauge),
                new CinematicTimeline2 { objectWaitClick = prompt, tutorialModeManager = battle },
            },
            new SceneObject("lesson")
            {
                new TutorialMotor_First { tutorialId = TutorialMotor_First.Id, textCollectItem = hint.Target, textWhatItDoes = hint.Description },
            },
            new SceneObject("prompt") { new Canvas { Order = CanvasOrder.Banner }, promptText, hand },
            hint.Object,
        ];
    }
}
