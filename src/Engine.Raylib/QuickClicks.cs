using System.Diagnostics;
using System.Numerics;

namespace Nimbrel.Engine.Window;

/// <summary>What the left button did since the last look, in places on the whole desktop.</summary>
/// <param name="Missed">The newest press that the window library will not tell of any more.</param>
internal readonly record struct ButtonNotes(Vector2? Press, Vector2? Release, Vector2? Missed);

/// <summary>Notes each press and release of the left button when it happens.</summary>
internal interface IButtonWatch : IDisposable
{
    /// <summary>The window library may tell of a press so much later than it is noted.</summary>
    TimeSpan Lead { get; }
}

/// <summary>
/// Knows what the window library misses: it only tells whether the left button is down when it is asked, so a click that begins and
/// ends between two looks would be lost, and any other would land where the pointer went meanwhile. On Windows every tap on a touch
/// screen is such a click. On a Mac there are no notes.
/// </summary>
internal sealed class QuickClicks : IDisposable
{
    private readonly Lock gate = new();
    private readonly IButtonWatch? watch;
    private readonly List<Vector2> unexplained = [];
    /// <summary>Presses that the window library told of before they were noted here.</summary>
    private int early;
    private Vector2? press;
    private Vector2? release;
    private long latest;

    public QuickClicks()
    {
        if (OperatingSystem.IsWindows()) watch = new WindowsButton(Note);
        else if (OperatingSystem.IsLinux()) watch = X11Button.Open(Note);
    }

    /// <param name="sawPress">The window library has just told of one.</param>
    public ButtonNotes Take(bool sawPress)
    {
        lock (gate)
        {
            if (sawPress)
            {
                latest = Stopwatch.GetTimestamp();
                if (unexplained.Count > 0) unexplained.RemoveAt(unexplained.Count - 1);
                else early++;
            }
            var notes = new ButtonNotes(press, release, TakeMissed());
            press = release = null;
            return notes;
        }
    }

    private Vector2? TakeMissed()
    {
        if (Stopwatch.GetElapsedTime(latest) < watch?.Lead) return null;
        early = 0;
        if (unexplained.Count == 0) return null;
        var place = unexplained[^1];
        unexplained.Clear();
        return place;
    }

    public void Forget()
    {
        lock (gate)
        {
            unexplained.Clear();
            early = 0;
        }
    }

    public void Dispose() => watch?.Dispose();

    private void Note(bool isPress, Vector2 place)
    {
        lock (gate)
        {
            if (!isPress)
            {
                release = place;
                return;
            }
            press = place;
            latest = Stopwatch.GetTimestamp();
            if (early > 0) early--;
            else unexplained.Add(place);
        }
    }
}
