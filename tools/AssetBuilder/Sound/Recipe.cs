using System.Text.Json;
using System.Text.Json.Serialization;

namespace Vantoria.AssetBuilder.Sound;

/// <summary>Describes how a sound is generated. An effect consists of layers; a tune consists of instruments and sections.</summary>
internal sealed record Recipe
{
    private static readonly JsonSerializerOptions Options = new()
    {
        PropertyNamingPolicy = JsonNamingPolicy.CamelCase,
        ReadCommentHandling = JsonCommentHandling.Skip,
        AllowTrailingCommas = true,
        AllowDuplicateProperties = false,
        UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
        Converters = { new JsonStringEnumConverter(JsonNamingPolicy.CamelCase) },
    };

    /// <summary>Loudness of the finished sound in LUFS. For effects, only the loudest 0.4 s count.</summary>
    public float Loudness { get; init; } = -20f;

    /// <summary>Length in seconds of an effect that loops seamlessly; 0 for other effects.</summary>
    public float Loop { get; init; }

    /// <summary>Number of variations to build, so that frequent sounds are less monotonous.</summary>
    public int Takes { get; init; } = 1;

    public Layer[] Layers { get; init; } = [];

    /// <summary>Number of versions of the sound, from thin to heavy. See <see cref="Layer.Version"/>.</summary>
    [JsonIgnore]
    public int Versions => Layers.Select(layer => layer.Version).DefaultIfEmpty(1).Max();

    /// <summary>Reverb volume of a sound effect. 0 for no reverb.</summary>
    public float Reverb { get; init; }

    /// <summary>Size of the room for the reverb, from 0 (small) to 1 (a hall).</summary>
    public float Room { get; init; } = 0.5f;

    /// <summary>Seconds (beats in a tune) between two echoes, and the volume of each as a fraction of the one before.</summary>
    public float[] Echo { get; init; } = [0f, 0f];

    /// <summary>Name of another tune in the same folder whose instruments this tune can use, too.</summary>
    public string? Band { get; init; }

    /// <summary>Beats per minute.</summary>
    public float Tempo { get; init; } = 120f;

    /// <summary>Beats per bar.</summary>
    public int Beats { get; init; } = 4;

    [JsonIgnore]
    public float BarSeconds => Beats * 60f / Tempo;

    /// <summary>Delay of every second sixteenth note, as a fraction of a sixteenth.</summary>
    public float Swing { get; init; }

    public Dictionary<string, Instrument> Instruments { get; init; } = [];

    /// <summary>True for music. Recipes without instruments are sound effects.</summary>
    public bool IsTune => Instruments.Count > 0;

    /// <summary>Parts of the tune, such as the theme, by name.</summary>
    public Dictionary<string, Section> Sections { get; init; } = [];

    /// <summary>Names of the sections as they are played. "theme+2" plays the theme two semitones higher.</summary>
    public string Order { get; init; } = "";

    /// <summary>Decibels by which everything above 2.5 kHz is raised in the finished sound.</summary>
    public float Shine { get; init; }

    /// <summary>Decibels by which frequencies around 480 Hz are lowered, so that the enemy shots stay audible.</summary>
    public float Clear { get; init; }

    /// <summary>True if the tune loops seamlessly.</summary>
    public bool Endless { get; init; }

    /// <summary>The file of this recipe, followed by those from which it takes instruments.</summary>
    [JsonIgnore]
    public IReadOnlyList<string> Files { get; private init; } = [];

    /// <summary>Returns the recipe for one version of the sound. Each version is louder than the one before.</summary>
    public Recipe ForVersion(int version)
    {
        const float LoudnessStep = 0.5f;
        return this with { Layers = [.. Layers.Where(layer => layer.Version <= version)], Loudness = Loudness + LoudnessStep * (version - 1) };
    }

    public static Recipe Read(string file)
    {
        try
        {
            var recipe = JsonSerializer.Deserialize<Recipe>(File.ReadAllBytes(file), Options)!;
            if (recipe.Band is null) return recipe with { Files = [file] };
            var lender = Path.Combine(Path.GetDirectoryName(file)!, recipe.Band + ".json");
            if (!File.Exists(lender)) throw new AssetException(file, $"the band \"{recipe.Band}\" is not a tune in this folder");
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

internal enum Wave { Sine, Triangle, Saw, Square, Noise, String, Metal }

/// <summary>One oscillator of a sound, with its envelope and filters.</summary>
internal sealed record Layer
{
    public Wave Wave { get; init; }
    public float Gain { get; init; } = 1f;

    /// <summary>First version of the sound that contains this layer. Version 2 of "Boing" is a heavier sound named "Boing 2".</summary>
    public int Version { get; init; } = 1;

    /// <summary>Seconds after the start of the sound at which this layer starts.</summary>
    public float At { get; init; }

    /// <summary>Frequency in Hz. Null if the tune's notes set the pitch.</summary>
    public Curve? Pitch { get; init; }

    /// <summary>Semitones by which the pitch is raised.</summary>
    public float Tune { get; init; }

    /// <summary>Envelope: attack and decay in seconds, sustain level, release in seconds.</summary>
    public float[] Env { get; init; } = [0.002f, 0.2f, 0f, 0.02f];

    /// <summary>Seconds until the envelope's release starts. 0 starts it right after the decay.</summary>
    public float Length { get; init; }

    /// <summary>Pulse width of a square wave. For a plucked string, 0 is bright and 0.5 dull.</summary>
    public float Duty { get; init; } = 0.5f;

    /// <summary>Seconds until a plucked string has faded out.</summary>
    public float Ring { get; init; } = 2f;

    /// <summary>Number of oscillators. They differ slightly in pitch and are spread from left to right.</summary>
    public int Voices { get; init; } = 1;

    /// <summary>Difference in cents between the lowest and the highest oscillator.</summary>
    public float Detune { get; init; } = 14f;

    /// <summary>Stereo width, from 0 to 1. Has no effect with a single voice.</summary>
    public float Width { get; init; } = 0.7f;

    /// <summary>Frequency of the vibrato in Hz, and its depth in semitones.</summary>
    public float[] Vibrato { get; init; } = [0f, 0f];

    /// <summary>Semitones above its pitch at which a note starts, and seconds until it reaches its pitch.</summary>
    public float[] Slide { get; init; } = [0f, 0f];

    /// <summary>Frequency of the tremolo in Hz, and its depth from 0 to 1.</summary>
    public float[] Tremolo { get; init; } = [0f, 0f];

    /// <summary>Frequency of the phase modulation, as a multiple of the layer's own. Only for sine waves.</summary>
    public float Ratio { get; init; } = 1f;

    /// <summary>Depth of the phase modulation in radians.</summary>
    public Curve? Bend { get; init; }

    public float Drive { get; init; }

    /// <summary>Cutoff frequency of a low-pass filter in Hz.</summary>
    public Curve? Low { get; init; }

    /// <summary>Cutoff frequency of a high-pass filter in Hz.</summary>
    public Curve? High { get; init; }

    /// <summary>Centre frequency of a band-pass filter in Hz.</summary>
    public Curve? Band { get; init; }

    public float Q { get; init; } = 0.707f;

    /// <summary>How much <see cref="Low"/> and <see cref="Band"/> rise with the pitch, from 0 to 1. Both are specified for the note A4.</summary>
    public float Follow { get; init; }

    /// <summary>How much <see cref="Low"/> and <see cref="Band"/> rise with the volume, from 0 to 1. Brass is bright only while it is loud.</summary>
    public float Swell { get; init; }

    /// <summary>Vowel that the layer sings, from 0 ("oo") over 0.5 ("oh") to 1 ("ah").</summary>
    public Curve? Vowel { get; init; }

    /// <summary>Oscillation of <see cref="Low"/> and <see cref="Band"/>: its frequency in Hz, and its depth in octaves.</summary>
    public float[] Wobble { get; init; } = [0f, 0f];
}

internal sealed record Instrument
{
    public Layer[] Layers { get; init; } = [];

    /// <summary>Loudness of the instrument in decibels. Only the differences between instruments matter.</summary>
    public float Level { get; init; } = -10f;

    /// <summary>Stereo position, from -1 (left) to 1 (right).</summary>
    public float Pan { get; init; }

    /// <summary>Kind of acoustic instrument whose resonances and noises are added.</summary>
    public BodyKind Body { get; init; }

    /// <summary>Each note of a chord is played in the octave closest to this note.</summary>
    public string Center { get; init; } = "C4";

    /// <summary>True to raise every second note by an octave when a pattern plays the full chord ("*").</summary>
    public bool Open { get; init; }

    public float Reverb { get; init; }
    public float Echo { get; init; }

    /// <summary>Gain of a distorting guitar amplifier, applied to the mix of all notes. 0 for no distortion.</summary>
    public float Amp { get; init; }

    /// <summary>How much the instrument "kick" lowers the volume of this one, from 0 to 1.</summary>
    public float Duck { get; init; }

    /// <summary>Number of variations of each note or drum stroke. Repeated notes cycle through them.</summary>
    public int Takes { get; init; } = 3;

    /// <summary>Seconds in which the pitch slides to the next note. Must be 0 for plucked strings, which cannot slide.</summary>
    public float Glide { get; init; }

    /// <summary>Interval in semitones between neighbouring drums. A fill descends over four drums, and each bar starts on the highest.</summary>
    public float Fall { get; init; }

    /// <summary>Maximum random delay of each note, in seconds.</summary>
    public float Loose { get; init; } = 0.004f;

    /// <summary>Fraction of a note's length for which the note is held.</summary>
    public float Hold { get; init; } = 0.95f;
}

/// <summary>The chords of a section, and a pattern for each instrument that plays.</summary>
/// <remarks>
/// Write one chord for each bar, separated by spaces. Two chords can share a bar, as in "Em-A7".
/// Separate the bars of a pattern by "|". Its symbols divide a bar evenly. Short patterns repeat.
/// <code>
/// =bass    copies the whole pattern of the bass
/// E5       this note
/// r  f     the chord's bass note, and its fifth
/// 1 to 9   the chord's notes from the lowest up
/// *        the full chord
/// -        holds the last note
/// .        a rest
/// '  ,     after a note: an octave higher, an octave lower
/// !  ?     after a note: louder, softer
/// x  X  o  a normal, hard or soft drum stroke; no spaces are needed between them
/// </code>
/// </remarks>
internal sealed record Section
{
    /// <summary>Section from which missing chords and patterns are inherited. To silence an inherited instrument, give it an empty pattern.</summary>
    public string? Like { get; init; }

    public string? Chords { get; init; }

    /// <summary>Loudness in decibels: 0 for a normal section, -4 for a quiet one. A lower level also makes notes duller.</summary>
    public float? Level { get; init; }

    public Dictionary<string, string> Play { get; init; } = [];
}
