using Nimbrel.UI;

namespace Vantoria.Content.UI;

/// <summary>Builds the popup that is shown while the battle is paused.</summary>
internal static class PopupPauseLook
{
    public static PopupPauseManager Build()
    {
        var resume = Kit.Button("resume", at: UiRect.At(Align.Top, 0f, -130f, 420f, 116f), icon: "icon/play", size: 46f);
        var replay = Kit.Button("replay", tone: Tone.Blue, at: UiRect.At(Align.Top, 0f, -268f, 420f, 96f), icon: "icon/refresh").WithGreyEffect();
        var home = Kit.Button("quit battle", tone: Tone.Blue, at: UiRect.At(Align.Top, 0f, -382f, 420f, 96f), icon: "item/home").WithBattleExitIcon();
        var window = Kit.Popup("pause", 560f, 540f, resume, replay, home);
        var pause = new PopupPauseManager
        {
            viewAnim = window.Require<ViewAnim>(),
            buttonResume = resume.Require<Button>(),
            buttonReplay = replay.Require<Button>(),
            buttonHome = home.Require<Button>(),
            buttonClose = window.Find("content/close")!.Require<Button>(),
            buttonReplayGreyEffect = replay.Require<GreyEffect>(),
        };
        window.Add(pause);
        return pause;
    }
}
