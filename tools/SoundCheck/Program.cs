using Vantoria.SoundCheck;

// For people who change sounds or their loudness:
//   dotnet run -c Release --project tools/SoundCheck -- fight build/fight.wav    plays a fight of half a minute into a file and measures it
//   dotnet run -c Release --project tools/SoundCheck -- clips [WORD]             measures every clip, or those with the word in their name
switch (args)
{
    case ["fight", var file]: Fight.Render(file); break;
    case ["clips", .. var words]: ClipTable.Print(words.FirstOrDefault() ?? ""); break;
    default:
        Console.Error.WriteLine("Ask for \"fight FILE\" or \"clips [WORD]\".");
        return 1;
}
return 0;
