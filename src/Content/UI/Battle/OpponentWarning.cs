using Nimbrel.LocalizationSystem;
using Vantoria.Content.Effects;

namespace Vantoria.Content.UI;

/// <summary>Announces a mini boss, or the last opponent of a level, with a ribbon that shows its name. Added to the enemy.</summary>
/// <param name="name">Key of the enemy's name.</param>
internal sealed class OpponentWarning(string name) : Component
{
    private const float FadeInSeconds = 0.2f, ShownSeconds = 1.1f, FadeOutSeconds = 0.4f;

    /// <summary>Distance above the screen, in units, at which the enemy is announced.</summary>
    private const float AnnouncedAbove = 1f;

    // Enemies wait above the screen until their group starts.
    protected override void OnUpdate()
    {
        if (ScreenInWorld.Existing is not { } screen || Transform.Position.Y > screen.maxPosY + AnnouncedAbove) return;
        Enabled = false;
        Scenes.Current.Add(BuildRibbon());
    }

    private SceneObject BuildRibbon()
    {
        static SceneObject Sign(float x) => Kit.Picture("ui/warning", UiRect.Center(72f, 66f, x, 8f));
        var group = new UiGroup { BlocksTouches = false, Alpha = 0f };
        var title = Kit.Title(new UiText(name, TextGroup.Name), 46f, UiRect.Fill(56f, 22f, 56f, 6f), Color.Hex("#ffc030"));
        var ribbon = Kit.Panel("ribbon_red", UiRect.At(Align.Top, 0f, -470f, 400f, 104f), title, Sign(-232f), Sign(232f), group);
        var box = new SceneObject("opponent warning") { new Canvas { Space = CanvasSpace.Camera, Order = BattleOrder.Announcement }, ribbon };
        new SoundData("Battle", "Boss Warning").Play();
        group.DoFade(1f, FadeInSeconds).OnComplete(() =>
            group.DoFade(0f, FadeOutSeconds).SetDelay(ShownSeconds).OnComplete(() => box.Destroy()));
        return box;
    }
}
