/*
 * Shows a button for each sound of three databases, a level slider for each mixer channel and a
 * live list of what is playing. The Databases table drives both the buttons and the step that
 * plays everything. Buttons and the music step go through Tap, which decides whether a sound
 * starts, stops or replaces another. Playing sounds and channel levels are global, so what one
 * step leaves behind affects the next: the music step needs silence at its start.
 */
using System.Collections;

namespace Vantoria.Gallery;

/// <summary>Gallery page with all sounds, the mixer channels and the sounds that are playing.</summary>
public static class SoundPage
{
    /// <summary>
    /// Database is the name of a resource below "Sound/", and Tone colours the buttons made from
    /// it.
    /// </summary>
    private static readonly (string Database, Tone Tone)[] Databases = [("Music", Tone.Violet), ("Battle", Tone.Red), ("UI", Tone.Blue)];

    [Scene("Gallery/sound"), Tile("icon/music_on", GalleryPart.Engine)]
    public static readonly SceneTemplate Scene = new(() =>
    [
        new SceneObject("page")
        {
            new GalleryPage
            {
                About = "Tap a sound to play it. Music plays until you tap it again.",
                Steps =
                [
                    new("play every sound to its end", PlayAll),
                    new("start and stop music", StartAndStopMusic),
                    new("turn a channel down", TurnDown),
                ],
            },
        },
        new SceneObject("screen")
        {
            new Canvas(),
            Shelf.Backdrop("space_violet"),
            Kit.List(UiRect.Fill(0f, 250f, 0f, 100f),
                new VerticalLayout { Spacing = 22f, Padding = new Padding(24f, 28f), ChildWidth = ChildSize.Expand },
                [Channels(), .. Databases.SelectMany(d => Families(d.Database, d.Tone))]),
            Kit.Panel("panel_dark", UiRect.Along(Align.Bottom, 250f, margin: -20f), PlayingList()),
        },
    ]);

    private static SceneObject Channels()
    {
        var rows = new SceneObject("rows") { new UiRect(), new VerticalLayout { Spacing = 12f, Align = Align.Top } };
        foreach (var channel in Mixer.Main.Channels)
        {
            var level = Kit.Text("", 26f, UiRect.Center(120f, 40f));
            // Turns the slider's 0 to 1 into decibels: 1 gives 0 dB, 0.5 gives -15 dB, and values
            // just above 0 come close to -30 dB. Zero itself is a special case, because the
            // formula would leave it audible at -30 dB.
            void Set(float value)
            {
                channel.Level = value <= 0f ? Mixer.Silence : value * 30f - 30f;
                level.Require<Label>().Text = value <= 0f ? "silent" : $"{channel.Level:0} dB";
            }
            // The inverse of Set, so that the slider opens at the current level: -15 dB gives 1 -
            // 15 / 30 = 0.5. A silent channel gives 0.
            var now = channel.Gain > 0f ? 1f + channel.Level / 30f : 0f;
            var slider = Kit.Slider(now, Set);
            // Fills in the text before anyone moves the slider. A level above -30 dB and up to 0
            // dB stays as it is, because Set undoes the calculation of now.
            Set(now);
            rows.Add(Shelf.Row(Kit.Text($"{channel.Name}", 28f, UiRect.Center(90f, 40f)), slider, level));
        }
        return Shelf.Section("Channels", rows);
    }

    /// <summary>
    /// GroupBy keeps the order in which the families first appear in the database, so the sections
    /// follow the order of the file.
    /// </summary>
    private static IEnumerable<SceneObject> Families(string database, Tone tone) =>
        Find(database).Sounds.GroupBy(s => s.Family).Select(family => Shelf.Section(family.Key, Buttons(family, tone)));

    private static SceneObject Buttons(IGrouping<string, SoundGroup> family, Tone tone)
    {
        var layout = new GridLayout { Columns = 2, CellSize = new(300f, 72f), Spacing = new(12f, 10f), Align = Align.Top };
        var grid = new SceneObject(family.Key) { new UiRect(), layout };
        foreach (var sound in family)
            grid.Add(Kit.Button($"{sound.Name}", () => Tap(sound), tone, UiRect.Center(300f, 72f), size: 27f));
        return grid;
    }

    private static SceneObject PlayingList()
    {
        var label = new Label { Size = 24f, Align = Align.TopLeft, Wraps = false };
        return new SceneObject("playing") { UiRect.Fill(50f, 20f, 50f, 24f), label, new EveryFrame(() => label.Text = Playing()) };
    }

    /// <summary>
    /// Throws for a missing database, so a wrong name in Databases fails with its path as soon as
    /// the page is built.
    /// </summary>
    private static SoundDatabase Find(string name) =>
        Resources.Load<SoundDatabase>("Sound/" + name) ?? throw new InvalidOperationException($"There is no assets/Sound/{name}.json.");

    // Music and other loops play until the next tap.
    private static void Tap(SoundGroup sound)
    {
        var loops = sound.Channel.Name == "Music" || sound.Name.EndsWith("Loop");
        var wasPlaying = false;
        // Stops each loop on the sound's channel, whichever sound it belongs to, so a new track
        // replaces the old one. The array is a copy, which keeps the iteration valid if Stop
        // changes the list of playing sounds.
        foreach (var source in Sounds.Playing.Where(s => s.Loop && s.Channel == sound.Channel).ToArray())
        {
            // A sound can have several clips, so any of them counts as this sound.
            wasPlaying |= sound.Clips.Contains(source.Clip);
            source.Stop();
        }
        // A second tap on the same loop ends here, with the loop stopped. A tap on another track
        // goes on and starts it.
        if (loops && wasPlaying) return;
        // The Loop flag is also how the next tap finds this source again. If Play returns null,
        // there is nothing to mark.
        if (Sounds.Play(sound) is { } started) started.Loop = loops;
    }

    /// <summary>Returns up to seven of the sounds that are playing, newest first, one per line.</summary>
    private static string Playing() => Sounds.Playing.Count == 0 ? "Silence" : string.Join("\n", Sounds.Playing.Reverse().Take(7)
        .Select(s => $"{s.Clip.Path["Sound/".Length..]}  <color=#b8c8ff>{s.Position:0.0} of {s.Length:0.0} s</color>"));

    /// <summary>
    /// Starts all sounds without waiting in between. Music is stopped right after its length check,
    /// because a track could outlast the 10 s wait. The other sounds have to end by themselves in
    /// that time, and a loop left over from before makes the last check fail.
    /// </summary>
    private static IEnumerator PlayAll()
    {
        foreach (var (name, _) in Databases)
            foreach (var sound in Find(name).Sounds)
            {
                Expect.That(sound.Clips.Count > 0, $"sound \"{sound.Name}\" of \"{name}\" to have a clip");
                var source = Sounds.Play(sound)!;
                Expect.That(source.Length is > 0.02f and < 150f, $"\"{source.Clip}\" to have a sensible length, not {source.Length} s");
                if (source.Channel.Name == "Music") source.Stop();
            }
        yield return new WaitRealSeconds(10f);
        Expect.Equal(0, Sounds.Playing.Count, "the number of sounds still playing");
    }

    private static IEnumerator StartAndStopMusic()
    {
        var menu = Find("Music").Find("Menu")!;
        Tap(menu);
        yield return new WaitRealSeconds(1f);
        // Single throws unless exactly one sound is playing, so this also checks that the tap
        // started just one.
        var source = Sounds.Playing.Single();
        Expect.That(source is { Loop: true, Position: > 0.9f }, "the music to keep playing");
        Tap(menu);
        // The source was fetched before the second tap, so this looks at the very one that was
        // playing.
        Expect.That(source.IsRecycled, "the music to stop at the second tap");
    }

    /// <summary>
    /// Takes the first slider as that of the music channel, which holds only while "Music" comes
    /// first in Mixer.Main.Channels.
    /// </summary>
    private static IEnumerator TurnDown()
    {
        var sliders = Scenes.Find<Canvas>()!.Object.GetAllInChildren<Slider>();
        sliders[0].Value = 0f;
        Expect.Equal(0f, Mixer.Main.Channel("Music").Gain, "the gain of the silent music channel");
        yield return new WaitRealSeconds(0.5f);
        sliders[0].Value = 1f;
        // At 1, Set gives 30 - 30 = 0 dB, which is a gain of 1. The channel stays at full level
        // after the step.
        Expect.Equal(1f, Mixer.Main.Channel("Music").Gain, "the gain of the full music channel");
    }
}
