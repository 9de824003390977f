using System.Text.Json;
using System.Text.Json.Serialization;

namespace Vantoria.AssetBuilder.Sound;

/// <summary>
/// Describes how a sound is generated. An effect has a few layers. A tune has instruments, and sections that define what each of them plays.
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

    /// <summary>Loudness of the finished sound in LUFS. Measured over a whole tune, or over the loudest 0.4 s of an effect.</summary>
    public float Loudness { get; init; } = -20f;

    /// <summary>Length in seconds of an effect that loops seamlessly; 0 for other effects.</summary>
    public float Loop { get; init; }

    /// <summary>Number of variations of the sound to build, so that a sound that is played often does not always sound the same.</summary>
    public int Takes { get; init; } = 1;

    public Layer[] Layers { get; init; } = [];

    /// <summary>Reverb volume of a sound effect. 0 for no reverb.</summary>
    public float Reverb { get; init; }

    /// <summary>Size of the room for the reverb, from 0 (small) to 1 (a hall).</summary>
    public float Room { get; init; } = 0.5f;

    /// <summary>Seconds (beats in a tune) between two echoes, and the fraction of the volume that each echo keeps.</summary>
    public float[] Echo { get; init; } = [0f, 0f];

    /// <summary>Name of another tune in the same folder, whose instruments this tune can also use. Its own instruments take precedence.</summary>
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

    /// <summary>Sections by name. <see cref="Order"/> lists them as they are played; "theme+2" plays the theme two semitones higher.</summary>
    public Dictionary<string, Section> Sections { get; init; } = [];

    public string Order { get; init; } = "";

    /// <summary>Decibels by which everything above 2.5 kHz is raised in the finished sound.</summary>
    public float Shine { get; init; }

    /// <summary>Decibels by which the range of the enemy shots, around 480 Hz, is lowered in the finished sound.</summary>
    public float Clear { get; init; }

    /// <summary>True if the tune loops seamlessly.</summary>
    public bool Endless { get; init; }

    /// <summary>The file of this recipe, followed by those from which it takes instruments.</summary>
    [JsonIgnore]
    public IReadOnlyList<string> Files { get; private init; } = [];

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

    /// <summary>Seconds after the start of the sound at which this layer starts.</summary>
    public float At { get; init; }

    /// <summary>Frequency in Hz. Null for the notes of a tune.</summary>
    public Curve? Pitch { get; init; }

    /// <summary>Semitones by which the pitch is raised.</summary>
    public float Tune { get; init; }

    /// <summary>Envelope: attack and decay in seconds, sustain level, release in seconds.</summary>
    public float[] Env { get; init; } = [0.002f, 0.2f, 0f, 0.02f];

    /// <summary>Seconds after which the release of an effect starts. 0 to start it after the decay.</summary>
    public float Length { get; init; }

    /// <summary>Pulse width of a square wave. For a plucked string, how quickly it loses its high frequencies.</summary>
    public float Duty { get; init; } = 0.5f;

    /// <summary>Seconds until a plucked string has faded out.</summary>
    public float Ring { get; init; } = 2f;

    /// <summary>
    /// Number of oscillators. They are spread over the stereo field, and over a pitch range of <see cref="Detune"/> cents. With two or more, noise
    /// becomes stereo.
    /// </summary>
    public int Voices { get; init; } = 1;

    public float Detune { get; init; } = 14f;
    public float Width { get; init; } = 0.7f;

    /// <summary>Frequency of the vibrato in Hz, and its depth in semitones.</summary>
    public float[] Vibrato { get; init; } = [0f, 0f];

    /// <summary>Semitones by which a note starts too high, and the seconds until it has reached its pitch.</summary>
    public float[] Slide { get; init; } = [0f, 0f];

    /// <summary>Frequency of the tremolo in Hz, and its depth from 0 to 1.</summary>
    public float[] Tremolo { get; init; } = [0f, 0f];

    /// <summary>
    /// Frequency of the sine wave that modulates this layer's phase, as a multiple of the layer's own frequency. <see cref="Bend"/> is the depth.
    /// </summary>
    public float Ratio { get; init; } = 1f;

    public Curve? Bend { get; init; }

    public float Drive { get; init; }

    /// <summary>Cutoff frequencies of the filters in Hz: Low is a low-pass, High a high-pass, and Band a band-pass filter.</summary>
    public Curve? Low { get; init; }

    public Curve? High { get; init; }
    public Curve? Band { get; init; }
    public float Q { get; init; } = 0.707f;

    /// <summary>How much the cutoff frequencies, which are meant for the note A4, follow the pitch: from 0 (not at all) to 1 (fully).</summary>
    public float Follow { get; init; }

    /// <summary>Oscillation of the filters' cutoff: its frequency in Hz, and its depth in octaves.</summary>
    public float[] Wobble { get; init; } = [0f, 0f];
}

internal sealed record Instrument
{
    public Layer[] Layers { get; init; } = [];

    /// <summary>
    /// Loudness of the instrument in the mix while it plays, in decibels. Only the differences between instruments matter, because the volume of the
    /// whole mix is adjusted afterwards.
    /// </summary>
    public float Level { get; init; } = -10f;

    /// <summary>Stereo position, from -1 (left) to 1 (right).</summary>
    public float Pan { get; init; }

    /// <summary>The kind of acoustic instrument, which adds resonances and the noise of a bow, breath or pick.</summary>
    public BodyKind Body { get; init; }

    /// <summary>Each note of a chord is played in the octave that brings it closest to this note.</summary>
    public string Center { get; init; } = "C4";

    /// <summary>True for open voicing: in full chords ("*" in a pattern), every second note is raised by an octave.</summary>
    public bool Open { get; init; }

    public float Reverb { get; init; }
    public float Echo { get; init; }

    /// <summary>Gain of a distorting guitar amplifier, through which all notes are played together; 0 for none.</summary>
    public float Amp { get; init; }

    /// <summary>How much each stroke of the instrument named "kick" lowers the volume of this instrument, from 0 to 1.</summary>
    public float Duck { get; init; }

    /// <summary>Number of variations of each note or drum stroke. Repeated notes alternate between them.</summary>
    public int Takes { get; init; } = 3;

    /// <summary>
    /// Seconds in which the pitch slides from one note to the next; 0 starts each note separately. Notes without a rest between them are slurred, as
    /// in singing. Do not use it for plucked strings: only the first of the slurred notes would be plucked, and its pitch cannot change.
    /// </summary>
    public float Glide { get; init; }

    /// <summary>
    /// Semitones between two of the four drums over which a fill moves. The first stroke of each bar is played on the highest drum.
    /// </summary>
    public float Fall { get; init; }

    /// <summary>Maximum random delay of each note or drum stroke, in seconds. The notes of a chord are delayed separately.</summary>
    public float Loose { get; init; } = 0.004f;

    /// <summary>Fraction of a note's length for which the note is held.</summary>
    public float Hold { get; init; } = 0.95f;
}

/// <summary>The chords of a section, and a pattern for each instrument that plays.</summary>
/// <remarks>
/// Chords are separated by spaces, one for each bar. "Em-A7" are two chords that share a bar. The bars of a pattern are separated by "|", and each
/// bar is divided evenly among its symbols. A pattern that is shorter than the section repeats. The pattern "=bass" plays the same as the bass.
/// <code>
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
    /// <summary>
    /// Another section that provides the chords and patterns that are missing here. To silence an instrument that the other section plays, give it an
    /// empty pattern here.
    /// </summary>
    public string? Like { get; init; }

    public string? Chords { get; init; }
    public Dictionary<string, string> Play { get; init; } = [];
}
