using System.Text.Json;
using System.Text.Json.Serialization;

namespace Vantoria.AssetBuilder.Sound;

/// <summary>
/// How a sound is made. An effect is a few layers; a tune has instruments, and sections that say what each of them plays.
/// </summary>
internal sealed record Recipe
{
    private static readonly JsonSerializerOptions Options = new()
    {
        PropertyNamingPolicy = JsonNamingPolicy.CamelCase,
        ReadCommentHandling = JsonCommentHandling.Skip,
        AllowTrailingCommas = true,
        UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
        Converters = { new JsonStringEnumConverter(JsonNamingPolicy.CamelCase) },
    };

    /// <summary>How loud it is in the end, in LUFS: its loudest moment for an effect, the whole for a tune.</summary>
    public float Loudness { get; init; } = -20f;

    /// <summary>An effect of this length that can go on for ever.</summary>
    public float Loop { get; init; }

    /// <summary>Played so many times, never quite the same, for what is heard again and again.</summary>
    public int Takes { get; init; } = 1;

    public Layer[] Layers { get; init; } = [];

    /// <summary>How much of the sound is heard from the room around it.</summary>
    public float Reverb { get; init; }

    /// <summary>From 0, a small room, to 1, a hall.</summary>
    public float Room { get; init; } = 0.5f;

    /// <summary>Seconds (beats in a tune) between echoes, and how much of each comes back.</summary>
    public float[] Echo { get; init; } = [0f, 0f];

    /// <summary>Another tune in the same folder that lends its instruments; those named here come first.</summary>
    public string? Band { get; init; }

    /// <summary>Beats a minute.</summary>
    public float Tempo { get; init; } = 120f;

    /// <summary>Beats in a bar.</summary>
    public int Beats { get; init; } = 4;

    /// <summary>Every second sixteenth comes late by this share of a sixteenth.</summary>
    public float Swing { get; init; }

    public Dictionary<string, Instrument> Instruments { get; init; } = [];

    /// <summary>Music is played from patterns; all else is one noise.</summary>
    public bool IsTune => Instruments.Count > 0;

    /// <summary>Sections by name, and the order in which they are played; "theme+2" plays the theme a whole tone higher.</summary>
    public Dictionary<string, Section> Sections { get; init; } = [];

    public string Order { get; init; } = "";

    /// <summary>Decibels that everything above 2.5 kHz gains in the end.</summary>
    public float Shine { get; init; }

    /// <summary>The tune's end leads back to its start.</summary>
    public bool Endless { get; init; }

    /// <summary>Its own file, then those that lend it their instruments.</summary>
    [JsonIgnore]
    public IReadOnlyList<string> Files { get; private init; } = [];

    public static Recipe Read(string file)
    {
        try
        {
            var recipe = JsonSerializer.Deserialize<Recipe>(File.ReadAllBytes(file), Options)!;
            if (recipe.Band is null) return recipe with { Files = [file] };
            var lender = Path.Combine(Path.GetDirectoryName(file)!, recipe.Band + ".json");
            if (!File.Exists(lender)) throw new AssetException(file, $"the band \"{recipe.Band}\" is no tune in this folder");
            var band = Read(lender);
            foreach (var (name, instrument) in band.Instruments) recipe.Instruments.TryAdd(name, instrument);
            return recipe with { Files = [file, .. band.Files] };
        }
        catch (JsonException error)
        {
            throw new AssetException(file, error.Message);
        }
    }
}

internal enum Wave { Sine, Triangle, Saw, Square, Noise, String }

/// <summary>One voice of a sound.</summary>
internal sealed record Layer
{
    public Wave Wave { get; init; }
    public float Gain { get; init; } = 1f;

    /// <summary>Seconds after the start of the sound.</summary>
    public float At { get; init; }

    /// <summary>None plays the note that the tune asks for.</summary>
    public Curve? Pitch { get; init; }

    /// <summary>Semitones above that.</summary>
    public float Tune { get; init; }

    /// <summary>Attack, decay, sustained level, release.</summary>
    public float[] Env { get; init; } = [0.002f, 0.2f, 0f, 0.02f];

    /// <summary>Seconds until the release of an effect; attack and decay when not given.</summary>
    public float Length { get; init; }

    /// <summary>The width of a square wave's upper half; how quickly a string grows dull.</summary>
    public float Duty { get; init; } = 0.5f;

    /// <summary>Seconds until a plucked string is silent by itself.</summary>
    public float Ring { get; init; } = 2f;

    /// <summary>Several oscillators beside each other, this many cents apart in all, and spread over the stereo field. Two make noise wide.</summary>
    public int Voices { get; init; } = 1;

    public float Detune { get; init; } = 14f;
    public float Width { get; init; } = 0.7f;

    /// <summary>Cycles a second, and semitones to each side.</summary>
    public float[] Vibrato { get; init; } = [0f, 0f];

    /// <summary>A note begins so many semitones off, and is there after so many seconds.</summary>
    public float[] Slide { get; init; } = [0f, 0f];

    /// <summary>Cycles a second, and how much of the volume goes.</summary>
    public float[] Tremolo { get; init; } = [0f, 0f];

    /// <summary>A sine that bends this sine's phase: its pitch as a multiple of ours, and how far it bends.</summary>
    public float Ratio { get; init; } = 1f;

    public Curve? Bend { get; init; }

    public float Drive { get; init; }

    /// <summary>Filters, in Hz: what is above, below, or beside it goes.</summary>
    public Curve? Low { get; init; }

    public Curve? High { get; init; }
    public Curve? Band { get; init; }
    public float Q { get; init; } = 0.707f;

    /// <summary>The filters swing to and fro: cycles a second, and octaves to each side.</summary>
    public float[] Wobble { get; init; } = [0f, 0f];
}

internal sealed record Instrument
{
    public Layer[] Layers { get; init; } = [];

    /// <summary>How loud it is in the mix while it plays, in decibels against the other instruments.</summary>
    public float Level { get; init; } = -10f;

    /// <summary>-1 is left, 1 is right.</summary>
    public float Pan { get; init; }

    /// <summary>Chord notes are played around this one.</summary>
    public string Center { get; init; } = "C4";

    /// <summary>Whole chords are played wide, every second note an octave higher.</summary>
    public bool Open { get; init; }

    public float Reverb { get; init; }
    public float Echo { get; init; }

    /// <summary>All its notes together go through an amplifier that is turned up this far, and a loudspeaker.</summary>
    public float Amp { get; init; }

    /// <summary>How far it makes room for each beat of the instrument named "kick".</summary>
    public float Duck { get; init; }

    /// <summary>For drums: several takes of each stroke, hard ones brighter than soft ones.</summary>
    public int Takes { get; init; } = 1;

    /// <summary>
    /// Seconds in which the pitch slides from one note to the next; 0 starts each note separately. Notes without a rest between them are
    /// slurred, as a voice or a flute does it. Not for plucked strings, which keep the pitch of the first note.
    /// </summary>
    public float Glide { get; init; }

    /// <summary>Maximum delay of a stroke in seconds. Each stroke's delay is random.</summary>
    public float Loose { get; init; }

    /// <summary>The share of its time that a note is held.</summary>
    public float Hold { get; init; } = 0.95f;
}

/// <summary>
/// One chord a bar, or several that share it ("Em-A7"), and a pattern for each instrument that plays; a pattern shorter than the section repeats.
/// Bars are parted by "|" and divided evenly among their marks: "." rests, "-" holds on, "E5" is a note, "r" the chord's bass,
/// "f" its fifth, "1" to "9" its notes from below, "*" all of them; "'" lifts by an octave, "," lowers, "!" is louder, "?" softer.
/// Drums: "x" hits, "X" hard, "o" softly, without blanks between them. "=bass" plays what the bass plays.
/// </summary>
internal sealed record Section
{
    /// <summary>Another section, whose patterns count where this one says nothing. "" silences an instrument.</summary>
    public string? Like { get; init; }

    public string? Chords { get; init; }
    public Dictionary<string, string> Play { get; init; } = [];
}
