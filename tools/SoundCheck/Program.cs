using System.Globalization;
using Vantoria.SoundCheck;

// Measures sounds. Usage: dotnet run -c Release --project tools/SoundCheck -- COMMAND
//   fight build/fight.wav ["Rusty Docks" ["Player Shot Fire" [16]]]
//                                           writes a 30-second battle with this tune, from bar 16, and these shots to the file
//   shots ["Rusty Docks"]                   measures all of the ship's shots in this battle
//   clips [WORD]                            measures all clips, or those with the word in their name
//   picture Music/Menu build/menu.png [FROM TO]   draws a spectrogram
switch (args)
{
    case ["fight", var file, .. var names]:
        var startBar = int.Parse(names.ElementAtOrDefault(2) ?? "0", CultureInfo.InvariantCulture);
        Fight.Render(file, names.ElementAtOrDefault(0) ?? "Battle", names.ElementAtOrDefault(1) ?? "Player Shot", startBar);
        break;
    case ["shots", .. var tunes]: Fight.CompareShots(tunes.FirstOrDefault() ?? "Battle"); break;
    case ["clips", .. var words]: ClipTable.Print(words.FirstOrDefault() ?? ""); break;
    case ["picture", var clip, var file, .. var span]:
        Spectrogram.Draw(clip, file, Second(span, 0, 0), Second(span, 1, double.MaxValue));
        break;
    default:
        Console.Error.WriteLine("Unknown command. Use \"fight FILE\", \"shots [TUNE]\", \"clips [WORD]\" or \"picture CLIP FILE\".");
        return 1;
}
return 0;

static double Second(string[] span, int at, double otherwise) => span.Length > at ? double.Parse(span[at], CultureInfo.InvariantCulture) : otherwise;
