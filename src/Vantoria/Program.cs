using System.CommandLine;
using Nimbrel.Engine.Window;
using Vantoria.Desktop;

var gallery = new Option<string?>("--gallery")
{
    Description = "Opens the gallery, or one of its pages, such as \"shooting range\"; a part of the name is enough.", HelpName = "PAGE",
    Arity = ArgumentArity.ZeroOrOne,
};
var shot = new Option<FileInfo?>("--shot") { Description = "Saves a picture of the window there, and ends.", HelpName = "FILE" };
var pictures =
    new Option<DirectoryInfo?>("--pictures") { Description = "Saves a picture of every screen in every language there, and ends.", HelpName = "DIR" };
var film = new Option<DirectoryInfo?>("--film")
{
    Description = "Lets the autopilot fly the battle that --gallery names, saves pictures of it there, and ends.", HelpName = "DIR",
};
var every = new Option<double>("--every") { Description = "Between two pictures of a film.", HelpName = "SECONDS", DefaultValueFactory = _ => 2.0 };
var until = new Option<double>("--until") { Description = "The end of a film, if the battle is not over before.", HelpName = "SECONDS", DefaultValueFactory = _ => 300.0 };
var moments = new Option<string?>("--moments")
{
    Description = "What happens in a film: \"12:kill, 20:die, 30:boom\" fells all enemies, hits the ship, and gives it a pickup.", HelpName = "LIST",
};
var after = new Option<double>("--after") { Description = "When to take the picture, or the first one of a film.", HelpName = "SECONDS", DefaultValueFactory = _ => 1.0 };
var data = new Option<DirectoryInfo?>("--data") { Description = "Where the game saves, instead of the user's own folder.", HelpName = "DIR" };
var unfocused = new Option<bool>("--unfocused") { Description = "Plays on while another window has the focus." };
var size = new Option<string?>("--size") { Description = "Opens the window at this size, such as 540x960.", HelpName = "WxH" };

var command = new RootCommand("Vantoria, a vertical space shooter.") { gallery, shot, pictures, film, every, until, moments, after, data, unfocused, size };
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
return command.Parse(args).Invoke();
