using System.CommandLine;
using System.CommandLine.Help;
using System.CommandLine.Invocation;
using Vantoria.Desktop;

FatalErrorMessage.AttachParentConsole();

// Help.txt describes the options, so that ./play can show them before the program is built.
var gallery = new Option<string?>("--gallery") { Arity = ArgumentArity.ZeroOrOne };
var shot = new Option<FileInfo?>("--shot");
var pictures = new Option<DirectoryInfo?>("--pictures");
var film = new Option<DirectoryInfo?>("--film");
var every = new Option<double>("--every") { DefaultValueFactory = _ => 2.0 };
var until = new Option<double>("--until") { DefaultValueFactory = _ => 300.0 };
var moments = new Option<string?>("--moments");
var after = new Option<double>("--after") { DefaultValueFactory = _ => 1.0 };
var data = new Option<DirectoryInfo?>("--data");
var unfocused = new Option<bool>("--unfocused");
var size = new Option<string?>("--size");

var command = new RootCommand { gallery, shot, pictures, film, every, until, moments, after, data, unfocused, size };
command.SetAction(parsed => GameProgram.Play(new GameOptions
{
    Gallery = parsed.GetResult(gallery) is null ? null : parsed.GetValue(gallery) ?? "",
    Shot = parsed.GetValue(shot)?.FullName,
    Pictures = parsed.GetValue(pictures)?.FullName,
    ShotAfter = parsed.GetValue(after),
    Film = parsed.GetValue(film) is { } folder
        ? new FilmPlan(folder.FullName)
        {
            From = parsed.GetResult(after) is { Implicit: false } ? parsed.GetValue(after) : 0.0,
            Until = parsed.GetValue(until), Every = parsed.GetValue(every), Moments = parsed.GetValue(moments),
        }
        : null,
    DataFolder = parsed.GetValue(data)?.FullName,
    Unfocused = parsed.GetValue(unfocused),
    Size = parsed.GetValue(size),
}));
command.Options.OfType<HelpOption>().Single().Action = new Help();
return command.Parse(args).Invoke();

/// <summary>Prints Help.txt.</summary>
internal sealed class Help : SynchronousCommandLineAction
{
    public override int Invoke(ParseResult parsed)
    {
        using var text = new StreamReader(typeof(Help).Assembly.GetManifestResourceStream("Help.txt")!);
        parsed.InvocationConfiguration.Output.Write(text.ReadToEnd());
        return 0;
    }
}
