using NWaves.Filters.BiQuad;

namespace Vantoria.AssetBuilder.Sound;

/// <summary>Renders a tune: converts the patterns into notes, mixes the instruments, and adds echo and reverb.</summary>
internal sealed class Song(Recipe recipe)
{
    private const float TailSeconds = 3.5f;

    /// <summary>Number of tracks rendered in parallel. A track of 90 seconds takes 32 MB.</summary>
    private const int TracksAtOnce = 3;

    private readonly float barSeconds = recipe.BarSeconds;

    /// <summary>Notes that start together: a single note or a chord.</summary>
    /// <param name="Slurred">The notes that continue this one without a new attack.</param>
    private sealed record Hit(double Bar, double Bars, int[] Notes, float Strength, params Hit[] Slurred)
    {
        /// <summary>True if no rest separates this note from the one before it.</summary>
        public bool IsJoined { get; init; }

        /// <summary>Relative loudness of the hit's section in decibels (<see cref="Section.Level"/>).</summary>
        public float Level { get; init; }
    }

    private sealed record Part(Section Section, string[] Chords, int Shift);

    public Stereo Play()
    {
        var parts = recipe.Order.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(ReadPart).ToArray();
        var seconds = parts.Sum(p => p.Chords.Length) * barSeconds + (recipe.Endless ? 0f : TailSeconds);
        var length = (int)Math.Round((double)seconds * Tone.Rate);

        var players = recipe.Instruments
            .Select(entry => (Name: entry.Key, Instrument: entry.Value, Hits: Hits(entry.Key, entry.Value, parts)))
            .Where(player => player.Hits.Count > 0)
            .ToArray();
        var kicks = players.FirstOrDefault(player => player.Name == "kick").Hits ?? [];

        // Mix in a fixed order, because floating-point sums depend on it and builds must be reproducible.
        var dry = new Stereo(length);
        var room = new Stereo(length);
        var echo = new Stereo(length);
        var tracks = players.Chunk(TracksAtOnce).SelectMany(some => some.AsParallel().AsOrdered().Select(Record).ToArray());
        foreach (var (instrument, track, gain) in tracks)
        {
            var left = gain * MathF.Min(1f, 1f - instrument.Pan);
            var right = gain * MathF.Min(1f, 1f + instrument.Pan);
            dry.Add(track, 0, left, right, around: false);
            if (instrument.Reverb > 0f) room.Add(track, 0, left * instrument.Reverb, right * instrument.Reverb, around: false);
            if (instrument.Echo > 0f) echo.Add(track, 0, left * instrument.Echo, right * instrument.Echo, around: false);
        }

        if (recipe.Echo[0] > 0f)
        {
            var line = new PingPong(recipe.Echo[0] * 60f / recipe.Tempo, recipe.Echo[1]);
            Send(echo, line.Process, dry);
            // The echoes get reverb, too.
            room.Add(echo, 0, 0.4f, 0.4f, around: false);
        }
        Send(room, new Reverb(recipe.Room, recipe.Endless ? seconds : 0f).Process, dry);
        return dry;

        (Instrument, Stereo, float Gain) Record((string Name, Instrument Instrument, List<Hit> Hits) player)
        {
            var instrument = player.Instrument;
            var track = Track(instrument, player.Hits, length);
            Body.Of(instrument.Body).Resonate(track, recipe.Endless);
            if (instrument.Amp > 0f) Amplify(track, instrument.Amp);
            if (instrument.Duck > 0f) Duck(track, kicks, instrument.Duck);
            // Scale the track to the instrument's level, so that changing an instrument's sound does not change the mix.
            // Add the level of its loudest section, so that an instrument that only plays in quiet sections remains quiet.
            var level = instrument.Level + player.Hits.Max(hit => hit.Level);
            return (instrument, track, MathF.Pow(10f, (level - Loudness.Of(track, isTune: true)) / 20f));
        }
    }

    private Part ReadPart(string word)
    {
        var plus = word.IndexOf('+');
        var section = Find(plus < 0 ? word : word[..plus]);
        var chords = Words(section.Chords ?? throw new FormatException($"section \"{word}\" has no chords"));
        return new Part(section, chords, plus < 0 ? 0 : int.Parse(word[plus..]));
    }

    private Section Find(string name)
    {
        var section = recipe.Sections.GetValueOrDefault(name) ?? throw new FormatException($"there is no section \"{name}\"");
        if (section.Like is null) return section;
        var like = Find(section.Like);
        var play = new Dictionary<string, string>(like.Play);
        foreach (var (instrument, pattern) in section.Play) play[instrument] = pattern;
        return new Section { Chords = section.Chords ?? like.Chords, Level = section.Level ?? like.Level, Play = play };
    }

    // A looping tune starts with the echoes of its end, so run the end through the effect first.
    private void Send(Stereo from, Func<float, float, (float, float)> effect, Stereo to)
    {
        const int LongestEchoSeconds = 12;
        if (recipe.Endless)
            for (var i = Math.Max(0, from.Length - LongestEchoSeconds * Tone.Rate); i < from.Length; i++) effect(from.Left[i], from.Right[i]);
        for (var i = 0; i < from.Length; i++)
        {
            var (left, right) = effect(from.Left[i], from.Right[i]);
            to.Left[i] += left;
            to.Right[i] += right;
        }
    }

    /// <summary>One note of a <see cref="Hit"/>, with everything that affects its sound.</summary>
    /// <param name="Phrase">The hit that contains this note, if the hit starts a slurred phrase. Otherwise, null.</param>
    private readonly record struct Stroke(int Note, int Milliseconds, Touch Touch, Hit? Phrase);

    /// <summary>Returns an array for each hit, with one stroke for each note of the hit.</summary>
    private Stroke[][] Strokes(Instrument instrument, List<Hit> hits)
    {
        var random = new Random(2);
        var nuance = Body.Of(instrument.Body).Nuance;
        var strokes = new Stroke[hits.Count][];
        var drums = Drums(instrument, hits);
        var take = 0;
        for (var i = 0; i < hits.Count; i++)
        {
            var hit = hits[i];
            var last = hit.Slurred.LastOrDefault() ?? hit;
            var held = (int)((hit.Bars - last.Bars * (1f - instrument.Hold)) * barSeconds * 1000);
            // No take is played twice in a row.
            if (instrument.Takes > 1) take = (take + random.Next(1, instrument.Takes)) % instrument.Takes;
            // Soft strokes sound dull, and hard ones bright.
            var touch = new Touch(take, 0.5f + 0.625f * hit.Strength, nuance, drums[i]);
            strokes[i] = [.. hit.Notes.Select(note => new Stroke(note, held, touch, hit.Slurred.Length > 0 ? hit : null))];
        }
        return strokes;
    }

    /// <summary>Returns a pitch multiplier for each drum stroke.</summary>
    private static float[] Drums(Instrument instrument, List<Hit> hits)
    {
        const int DrumCount = 4;
        var drums = Enumerable.Repeat(1f, hits.Count).ToArray();
        if (instrument.Fall <= 0f) return drums;
        for (int start = 0, end; start < hits.Count; start = end)
        {
            end = start + 1;
            while (end < hits.Count && Math.Floor(hits[end].Bar) == Math.Floor(hits[start].Bar)) end++;
            for (var i = start; i < end; i++)
                drums[i] = MathF.Pow(2f, -instrument.Fall * ((i - start) * DrumCount / Math.Max(DrumCount, end - start)) / 12f);
        }
        return drums;
    }

    private Stereo Play(Instrument instrument, Stroke stroke)
    {
        var layers = instrument.Layers.Concat(Body.Of(instrument.Body).Noise).ToArray();
        var (phrase, strength) = stroke.Phrase is null ? (null, null) : GetCurves(stroke.Phrase, instrument.Glide);
        var sound = Tone.Play(layers, stroke.Touch, Harmony.Frequency(stroke.Note), stroke.Milliseconds / 1000f, phrase);
        if (strength is null) return sound;
        const int Block = 32;
        var (gain, target) = (1f, 1f);
        for (var i = 0; i < sound.Length; i++)
        {
            if (i % Block == 0) target = strength.At((i + Block) / (float)Tone.Rate);
            gain += (target - gain) / Block;
            sound.Left[i] *= gain;
            sound.Right[i] *= gain;
        }
        return sound;
    }

    /// <summary>Returns the pitch of a slurred phrase over time, and its volume relative to the first note.</summary>
    private (Phrase Phrase, Curve Strength) GetCurves(Hit phrase, float glide)
    {
        // The volume dips between two notes. Otherwise, the phrase would sound like a siren.
        const float Dip = 0.7f, DipSeconds = 0.02f;
        var pitch = new List<(float Time, float Value)> { (0f, Harmony.Frequency(phrase.Notes[0])) };
        var strength = new List<(float Time, float Value)> { (0f, 1f) };
        foreach (var hit in phrase.Slurred)
        {
            var start = (float)(hit.Bar - phrase.Bar) * barSeconds;
            pitch.Add((start - glide / 2f, pitch[^1].Value));
            pitch.Add((start + glide / 2f, Harmony.Frequency(hit.Notes[0])));
            var next = hit.Strength / phrase.Strength;
            strength.Add((start - DipSeconds, strength[^1].Value));
            strength.Add((start, Dip * Math.Min(strength[^1].Value, next)));
            strength.Add((start + DipSeconds, next));
        }
        var starts = phrase.Slurred.Select(hit => (float)(hit.Bar - phrase.Bar) * barSeconds);
        return (new Phrase(ToCurve(pitch), [0f, .. starts]), ToCurve(strength));

        static Curve ToCurve(List<(float Time, float Value)> points) => new([.. points.Select(p => p.Time)], [.. points.Select(p => p.Value)]);
    }

    private Stereo Track(Instrument instrument, List<Hit> hits, int length)
    {
        var strokes = Strokes(instrument, hits);
        // Each distinct note is rendered once.
        var notes = strokes.SelectMany(some => some).Distinct().ToArray().AsParallel()
            .Select(stroke => (stroke, Sound: Play(instrument, stroke)))
            .ToDictionary(x => x.stroke, x => x.Sound);
        var track = new Stereo(length);
        var hand = new Random(1);
        var body = Body.Of(instrument.Body);
        var middle = hits.Average(hit => hit.Notes.Average());
        for (var i = 0; i < hits.Count; i++)
        {
            // Vary the volume and timing of each note, as a musician does. High notes of a melody are a little louder than low ones.
            var rise = Math.Clamp((float)(hits[i].Notes.Average() - middle) * 0.012f, -0.1f, 0.1f);
            var strength = hits[i].Strength * (0.92f + 0.14f * hand.NextSingle() + Accent(hits[i].Bar) + rise);
            for (var note = 0; note < strokes[i].Length; note++)
            {
                var late = instrument.Loose * hand.NextSingle() + note * body.StrumSeconds;
                track.Add(notes[strokes[i][note]], (int)((hits[i].Bar * barSeconds + late) * Tone.Rate), strength, strength, recipe.Endless);
            }
        }
        return track;
    }

    /// <summary>Returns how much louder a note is because of its position: the first beat is the loudest, and notes off the beat are soft.</summary>
    private float Accent(double bar)
    {
        const double Tolerance = 0.01;
        var beat = (bar - Math.Floor(bar + Tolerance)) * recipe.Beats;
        if (Math.Abs(beat) < Tolerance) return 0.06f;
        if (Math.Abs(beat - Math.Round(beat)) < Tolerance) return 0.02f;
        return Math.Abs(2 * beat - Math.Round(2 * beat)) < Tolerance ? -0.02f : -0.09f;
    }

    private static void Amplify(Stereo track, float amp)
    {
        var gain = amp / track.Peak;
        foreach (var side in new[] { track.Left, track.Right })
        {
            var tight = new HighPassFilter(110.0 / Tone.Rate, 0.707);
            var warm = new LowPassFilter(6500.0 / Tone.Rate, 0.6);
            var offset = new HighPassFilter(60.0 / Tone.Rate, 0.707);
            // Leaves space for the bass, and for the enemy shots around 480 Hz.
            var box = new PeakFilter(380.0 / Tone.Rate, 0.7, -5.0);
            var presence = new PeakFilter(2500.0 / Tone.Rate, 1.2, 2.0);
            var speaker = new LowPassFilter(4600.0 / Tone.Rate, 0.9);
            var cone = new LowPassFilter(5200.0 / Tone.Rate, 0.6);
            // When the tune loops, its start follows its end, so warm up the filters with the last 0.1 s.
            foreach (var sample in side.AsSpan(Math.Max(0, side.Length - Tone.Rate / 10))) Process(sample);
            foreach (var (start, end) in Stereo.AudibleParts(side))
                for (var i = start; i < end; i++) side[i] = Process(side[i]);

            float Process(float value)
            {
                // Simulate two amplifier tubes. The first one clips the two halves of the wave differently.
                const float Bias = 0.25f;
                value = offset.Process(MathF.Tanh(tight.Process(value) * gain * 0.6f + Bias) - MathF.Tanh(Bias));
                value = MathF.Tanh(warm.Process(value) * 2f);
                return cone.Process(speaker.Process(presence.Process(box.Process(value))));
            }
        }
    }

    private void Duck(Stereo track, List<Hit> kicks, float depth)
    {
        const float Back = 0.22f;
        var length = (int)(Back * Tone.Rate);
        foreach (var kick in kicks)
        {
            var start = (int)(kick.Bar * barSeconds * Tone.Rate);
            for (var i = 0; i < length && start + i < track.Length; i++)
            {
                var fraction = (float)i / length;
                // The volume drops gradually within 3 ms, to avoid a click.
                var gain = 1f - depth * Math.Min(1f, i / 130f) * (1f - fraction) * (1f - fraction);
                track.Left[start + i] *= gain;
                track.Right[start + i] *= gain;
            }
        }
    }

    private List<Hit> Hits(string name, Instrument instrument, Part[] parts)
    {
        var hits = new List<Hit>();
        var center = Harmony.ParseNote(instrument.Center);
        var firstBar = 0;
        foreach (var (section, names, shift) in parts)
        {
            var chords = names.Select(bar => bar.Split('-').Select(Harmony.Chord).ToArray()).ToArray();
            if (section.Play.TryGetValue(name, out var pattern))
            {
                var bars = (pattern.StartsWith('=') ? section.Play[pattern[1..]] : pattern).Split('|');
                var level = section.Level ?? 0f;
                var gain = MathF.Pow(10f, level / 20f);
                Hit? sounding = null;
                for (var bar = 0; bar < chords.Length; bar++)
                {
                    var symbols = SplitSymbols(bars[bar % bars.Length]);
                    // If a bar of the pattern has only one symbol, repeat the symbol for each chord of the bar.
                    if (symbols.Length == 1) symbols = [.. Enumerable.Repeat(symbols[0], chords[bar].Length)];
                    var symbolLength = 1.0 / symbols.Length;
                    for (var i = 0; i < symbols.Length; i++)
                    {
                        if (symbols[i] == "-")
                        {
                            if (sounding is null) continue;
                            hits[^1] = sounding = sounding with { Bars = sounding.Bars + symbolLength };
                            continue;
                        }
                        var isJoined = sounding is not null;
                        sounding = null;
                        if (symbols[i] == ".") continue;
                        var chord = chords[bar][i * chords[bar].Length / symbols.Length];
                        var hit = Read(symbols[i], chord, instrument, center, shift, firstBar + bar + Start(i, symbols.Length), symbolLength);
                        hits.Add(sounding = hit with { Strength = hit.Strength * gain, IsJoined = isJoined, Level = level });
                    }
                }
            }
            firstBar += chords.Length;
        }
        return instrument.Glide > 0f ? Slur(hits) : hits;
    }

    /// <summary>Joins successive notes into slurred phrases. Chords, repeated notes and notes after a rest start a new one.</summary>
    private static List<Hit> Slur(List<Hit> hits)
    {
        var phrases = new List<Hit>();
        foreach (var hit in hits)
        {
            if (hit.IsJoined && phrases[^1] is var phrase && (phrase.Slurred.LastOrDefault() ?? phrase).Notes is [var last]
                && hit.Notes is [var note] && note != last)
                phrases[^1] = phrase with { Bars = hit.Bar + hit.Bars - phrase.Bar, Slurred = [.. phrase.Slurred, hit] };
            else phrases.Add(hit);
        }
        return phrases;
    }

    /// <summary>Returns the start time of a symbol in a pattern, as a fraction of the bar.</summary>
    private double Start(int symbol, int symbolCount)
    {
        var sixteenths = 4 * recipe.Beats;
        var isSwung = symbol * sixteenths % (2 * symbolCount) == symbolCount;
        return (double)symbol / symbolCount + (isSwung ? recipe.Swing / sixteenths : 0f);
    }

    private static Hit Read(string symbol, Chord chord, Instrument instrument, int center, int shift, double bar, double bars)
    {
        var strength = 0.8f;
        var end = symbol.Length;
        for (; end > 1; end--)
        {
            if (symbol[end - 1] == '!') strength = 1f;
            else if (symbol[end - 1] == '?') strength = 0.5f;
            else if (symbol[end - 1] == '\'') shift += 12;
            else if (symbol[end - 1] == ',') shift -= 12;
            else break;
        }
        var notes = chord.Around(center);
        int[] played = symbol[..end] switch
        {
            "x" => [center],
            "X" => [center],
            "o" => [center],
            "*" => chord.Full(center, instrument.Open),
            "r" => [chord.BassNear(center)],
            "f" => [chord.FifthNear(center)],
            [var digit] when char.IsAsciiDigit(digit) => [notes[(digit - '1') % notes.Length] + 12 * ((digit - '1') / notes.Length)],
            var named => [Harmony.ParseNote(named)],
        };
        if (symbol is "x" or "X" or "o") shift = 0;
        if (symbol == "X") strength = 1f;
        if (symbol == "o") strength = 0.4f;
        return new Hit(bar, bars, [.. played.Select(n => n + shift)], strength);
    }

    private static string[] SplitSymbols(string bar)
    {
        var words = Words(bar);
        if (words.Length == 0) return ["."];
        return words.All(w => w.All(c => c is 'x' or 'X' or 'o' or '.')) ? [.. words.SelectMany(w => w).Select(c => c.ToString())] : words;
    }

    private static string[] Words(string text) => text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
}
