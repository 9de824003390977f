namespace Vantoria.AssetBuilder.Sound;

/// <summary>Plays a tune: reads the patterns into notes, mixes the instruments and adds the room.</summary>
internal sealed class Song(Recipe recipe)
{
    private const int BeatsInBar = 4;
    private const float TailSeconds = 3.5f;

    private readonly float barSeconds = BeatsInBar * 60f / recipe.Tempo;

    private sealed record Hit(double Bar, double Bars, int[] Notes, float Strength);

    public Stereo Play()
    {
        var sections = recipe.Order.Split(' ', StringSplitOptions.RemoveEmptyEntries)
            .Select(name => recipe.Sections.GetValueOrDefault(name) ?? throw new FormatException($"the order names a section \"{name}\" that is not there"))
            .ToArray();
        var bars = sections.Sum(s => Words(s.Chords).Length);
        var seconds = bars * barSeconds + (recipe.Endless ? 0f : TailSeconds);
        var length = (int)Math.Round((double)seconds * Tone.Rate);

        var dry = new Stereo(length);
        var room = new Stereo(length);
        var echo = new Stereo(length);
        var kicks = recipe.Instruments.TryGetValue("kick", out var kick) ? Hits("kick", kick, sections) : [];
        Parallel.ForEach(recipe.Instruments, entry =>
        {
            var (name, instrument) = entry;
            var track = Track(instrument, Hits(name, instrument, sections), length);
            if (instrument.Duck > 0f) Duck(track, kicks, instrument.Duck);
            // Measured, so that a change of its sound leaves the balance alone.
            var gain = MathF.Pow(10f, (instrument.Level - Master.Loudness(track, isTune: true)) / 20f);
            var left = gain * MathF.Min(1f, 1f - instrument.Pan);
            var right = gain * MathF.Min(1f, 1f + instrument.Pan);
            lock (dry)
            {
                dry.Add(track, 0, left, right, around: false);
                if (instrument.Reverb > 0f) room.Add(track, 0, left * instrument.Reverb, right * instrument.Reverb, around: false);
                if (instrument.Echo > 0f) echo.Add(track, 0, left * instrument.Echo, right * instrument.Echo, around: false);
            }
        });

        if (recipe.Echo[0] > 0f)
        {
            var line = new PingPong(recipe.Echo[0] * 60f / recipe.Tempo, recipe.Echo[1]);
            Send(echo, line.Process, dry);
            // The echoes are in the same room.
            room.Add(echo, 0, 0.4f, 0.4f, around: false);
        }
        Send(room, new Reverb(recipe.Room).Process, dry);
        return dry;
    }

    // An endless tune is sent round twice, so that its start already hears the end's echoes.
    private void Send(Stereo from, Func<float, float, (float, float)> effect, Stereo to)
    {
        if (recipe.Endless)
            for (var i = 0; i < from.Length; i++) effect(from.Left[i], from.Right[i]);
        for (var i = 0; i < from.Length; i++)
        {
            var (left, right) = effect(from.Left[i], from.Right[i]);
            to.Left[i] += left;
            to.Right[i] += right;
        }
    }

    private Stereo Track(Instrument instrument, List<Hit> hits, int length)
    {
        var track = new Stereo(length);
        var played = new Dictionary<(int, int), Stereo>();
        var touch = new Random(1);
        foreach (var hit in hits)
        {
            var held = (float)(hit.Bars * barSeconds) * instrument.Hold;
            // No two strokes of a hand are alike.
            var strength = hit.Strength * (0.92f + 0.16f * touch.NextSingle());
            foreach (var note in hit.Notes)
            {
                var key = (note, (int)(held * 1000));
                if (!played.TryGetValue(key, out var sound))
                    played[key] = sound = Tone.Play(instrument.Layers, Harmony.Frequency(note), held);
                track.Add(sound, (int)(hit.Bar * barSeconds * Tone.Rate), strength, strength, recipe.Endless);
            }
        }
        return track;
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
                var part = (float)i / length;
                // The first 3 ms lead down without a click.
                var gain = 1f - depth * Math.Min(1f, i / 130f) * (1f - part) * (1f - part);
                track.Left[start + i] *= gain;
                track.Right[start + i] *= gain;
            }
        }
    }

    private List<Hit> Hits(string name, Instrument instrument, Section[] sections)
    {
        var hits = new List<Hit>();
        var center = Harmony.Note(instrument.Center);
        var firstBar = 0;
        foreach (var section in sections)
        {
            var chords = Words(section.Chords).Select(Harmony.Chord).ToArray();
            if (section.Play.TryGetValue(name, out var pattern))
            {
                var bars = pattern.Split('|');
                Hit? sounding = null;
                for (var bar = 0; bar < chords.Length; bar++)
                {
                    var marks = Marks(bars[bar % bars.Length]);
                    for (var i = 0; i < marks.Length; i++)
                    {
                        var share = 1.0 / marks.Length;
                        if (marks[i] == "-")
                        {
                            if (sounding is null) continue;
                            hits[^1] = sounding = sounding with { Bars = sounding.Bars + share };
                            continue;
                        }
                        sounding = null;
                        if (marks[i] == ".") continue;
                        hits.Add(sounding = Read(marks[i], chords[bar], instrument, center, firstBar + bar + i * share, share));
                    }
                }
            }
            firstBar += chords.Length;
        }
        return hits;
    }

    private static Hit Read(string mark, Chord chord, Instrument instrument, int center, double bar, double bars)
    {
        var strength = 0.8f;
        var shift = 0;
        var end = mark.Length;
        for (; end > 1; end--)
        {
            if (mark[end - 1] == '!') strength = 1f;
            else if (mark[end - 1] == '?') strength = 0.5f;
            else if (mark[end - 1] == '\'') shift += 12;
            else if (mark[end - 1] == ',') shift -= 12;
            else break;
        }
        var notes = chord.Around(center);
        int[] played = mark[..end] switch
        {
            "x" => [center],
            "X" => [center],
            "o" => [center],
            "*" => chord.Full(center, instrument.Open),
            "r" => [chord.BassNear(center)],
            "f" => [chord.FifthNear(center)],
            [var digit] when char.IsAsciiDigit(digit) => [notes[(digit - '1') % notes.Length] + 12 * ((digit - '1') / notes.Length)],
            var named => [Harmony.Note(named)],
        };
        if (mark == "X") strength = 1f;
        if (mark == "o") strength = 0.4f;
        return new Hit(bar, bars, [.. played.Select(n => n + shift)], strength);
    }

    private static string[] Marks(string bar)
    {
        var words = Words(bar);
        if (words.Length == 0) return ["."];
        return words.All(w => w.All(c => c is 'x' or 'X' or 'o' or '.')) ? [.. words.SelectMany(w => w).Select(c => c.ToString())] : words;
    }

    private static string[] Words(string text) => text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
}
