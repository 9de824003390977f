using UI.ConvertSaveGame;
using Vantoria.Content;

namespace Vantoria.SaveWriter;

/// <summary>Migrates a legacy save. A test kills the process during the migration or afterwards.</summary>
internal static class MoveWriter
{
    public static void Write()
    {
        var host = new Host(dataFolder: App.DataFolder);
        Start.Install();
        Scenes.Load("empty", new SceneTemplate(() => []));
        host.Frame();
        Console.WriteLine("begun");
        if (PopupConvertSaveGame.IsNeedConvert())
        {
            var move = PopupConvertSaveGame.StartConvert();
            var popup = Scenes.Find<PopupConvertSaveGame>(includeInactive: true)!;
            while (!move.IsFinished)
            {
                if (popup.viewAnim.IsOpened && popup.buttonStartConvert.Object.Active) popup.ButtonStartConvert_OnClick();
                host.Frame();
                Thread.Sleep(1);
            }
        }
        Console.WriteLine("moved");
        Thread.Sleep(Timeout.Infinite);
    }
}
