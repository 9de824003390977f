using System.Globalization;
using System.Text.Json;

namespace Nimbrel.SaveGameSystem;

/// <summary>
/// The value of a node. A node that was never written reads as the default that the caller names. Numbers convert into one
/// another; reading a text as a number, or the other way round, is an error. Reads take no lock.
/// </summary>
public sealed partial class SGNode
{
    // Which of them counts is told by the node's kind.
    private string? text;
    private long whole;
    private float real;
    private decimal exact;

    public static readonly DateTime DefaultDateTime = DateTime.MinValue;
    public static readonly DateTime DefaultDate = DateTime.MinValue;
    public static readonly DateTime DefaultTime = DateTime.MinValue;

    /// <summary>The clock may jump as far as a player may stay away, and time has passed; a longer jump rights a clock that was wrong.</summary>
    private static readonly TimeSpan MaxAbsence = TimeSpan.FromDays(365);

    private static readonly TimeSpan BetweenNotes = TimeSpan.FromHours(1);

    /// <summary>Beside the node: when the clock was last seen to stand before it, and how many seconds had passed by then.</summary>
    private (string Seen, string Passed) AheadKeys => (Key + "_seen_ahead", Key + "_passed_ahead");

    public string StringValue { get => GetString(); set => SetString(value); }
    public int IntValue { get => GetInt(); set => SetInt(value); }
    public float FloatValue { get => GetFloat(); set => SetFloat(value); }
    public long LongValue { get => GetLong(); set => SetLong(value); }
    public decimal DecimalValue { get => GetDecimal(); set => SetDecimal(value); }
    public bool BoolValue { get => GetBool(); set => SetBool(value); }
    public DateTime DateTimeValue { get => GetDateTime(); set => SetDateTime(value); }
    public DateTime DateValue { get => GetDate(); set => SetDate(value); }
    public DateTime TimeValue { get => GetTime(); set => SetTime(value); }

    /// <summary>Answers none only for a node that was set to none.</summary>
    public string GetString(string defaultValue = "") => NodeType switch
    {
        NodeType.Undefined => defaultValue,
        NodeType.String => text!,
        _ => throw Unreadable("Node value is not string"),
    };

    public int GetInt(int defaultValue = 0) => NodeType switch
    {
        NodeType.Undefined => defaultValue,
        // Of a Long, the low 32 bits.
        NodeType.Int or NodeType.Bool or NodeType.Long => unchecked((int)whole),
        NodeType.Float => (int)real,
        NodeType.Decimal => (int)exact,
        _ => throw NoNumber(),
    };

    public float GetFloat(float defaultValue = 0) => NodeType switch
    {
        NodeType.Undefined => defaultValue,
        NodeType.Int or NodeType.Bool or NodeType.Long => whole,
        NodeType.Float => real,
        NodeType.Decimal => (float)exact,
        _ => throw NoNumber(),
    };

    public long GetLong(long defaultValue = 0) => NodeType switch
    {
        NodeType.Undefined => defaultValue,
        NodeType.Int or NodeType.Bool or NodeType.Long => whole,
        NodeType.Float => (long)real,
        NodeType.Decimal => (long)exact,
        _ => throw NoNumber(),
    };

    public decimal GetDecimal(decimal defaultValue = 0) => NodeType switch
    {
        NodeType.Undefined => defaultValue,
        NodeType.Int or NodeType.Bool or NodeType.Long => whole,
        NodeType.Float => (decimal)real,
        NodeType.Decimal => exact,
        _ => throw NoNumber(),
    };

    public bool GetBool(bool defaultValue = false) => NodeType == NodeType.Undefined ? defaultValue : GetInt() != 0;

    /// <summary>A stored date reads as its midnight, a stored time as that time today.</summary>
    public DateTime GetDateTime(DateTime defaultValue = default)
    {
        var stored = GetString();
        if (string.IsNullOrEmpty(stored)) return defaultValue;
        if (DateFormats.TryParse(stored, out var moment)) return moment;
        throw new FormatException($"String was not recognized as a valid DateTime. ({this}: \"{stored}\")");
    }

    public DateTime GetDate(DateTime defaultValue = default) => string.IsNullOrEmpty(GetString()) ? defaultValue : GetDateTime().Date;

    /// <summary>A text that is no date counts as never: for a day that is compared with today, and then written anew.</summary>
    public DateTime GetDateOrNever() => GetDateTimeOrNever().Date;

    /// <summary>
    /// Of something that happened. A moment ahead counts as <see cref="GetSinceSeenAhead"/> says, until the clock has reached it. A text that
    /// is no date counts as long ago.
    /// </summary>
    public DateTime GetPastDateTime()
    {
        lock (Database)
        {
            var (moment, now) = (GetDateTimeOrNever(), Clock.Now);
            if (moment <= now)
            {
                ForgetSeenAhead();
                return moment;
            }
            var since = GetSinceSeenAhead();
            // A day may be a journey, which is as good as over.
            if (moment - now <= TimeSpan.FromDays(1)) SetDateTime(since);
            return since;
        }
    }

    /// <summary>
    /// For a moment that the clock has not reached. It was noted while the clock was ahead, or the clock is behind for a while: nobody knows.
    /// So its time runs from when that was first seen, and stands still where the clock jumps: two dates of which one is wrong say nothing
    /// about the days between them.
    /// </summary>
    public DateTime GetSinceSeenAhead()
    {
        lock (Database)
        {
            var (now, seen, passed) = (Clock.Now, Holder[AheadKeys.Seen], Holder[AheadKeys.Passed]);
            var step = now - seen.GetDateTimeOrNever();
            var isJump = step < TimeSpan.Zero || step > MaxAbsence;
            var seconds = Math.Max(0, passed.IntValue + (isJump ? 0 : (int)step.TotalSeconds));
            if (isJump || step > BetweenNotes) (seen.DateTimeValue, passed.IntValue) = (now, seconds);
            return now.AddSeconds(-seconds);
        }
    }

    /// <summary>The clock has reached the moment.</summary>
    public void ForgetSeenAhead()
    {
        lock (Database)
            foreach (var key in (ReadOnlySpan<string>)[AheadKeys.Seen, AheadKeys.Passed])
                if (Holder.TryGetChild(key, out var note)) note.Delete();
    }

    /// <summary>A text that is no date counts as long ago.</summary>
    public DateTime GetDateTimeOrNever()
    {
        try
        {
            return GetDateTime();
        }
        catch (Exception error) when (error is FormatException or InvalidOperationException)
        {
            Log.Warning(error.Message);
            return DefaultDateTime;
        }
    }

    /// <summary>A stored date with time keeps its date.</summary>
    public DateTime GetTime(DateTime defaultValue = default) => GetDateTime(defaultValue);

    /// <summary>Whether both show the same hour, minute and second, on whatever day.</summary>
    public bool EqualsTime(DateTime other)
    {
        var own = TimeValue;
        return (own.Hour, own.Minute, own.Second) == (other.Hour, other.Minute, other.Second);
    }

    public void SetString(string? value)
    {
        lock (Database)
        {
            AddUndoStepOfValue();
            text = value;
            Become(NodeType.String);
        }
    }

    public void SetInt(int value) => SetWhole(NodeType.Int, value);
    public void SetLong(long value) => SetWhole(NodeType.Long, value);
    public void SetBool(bool value) => SetWhole(NodeType.Bool, value ? 1 : 0);

    /// <summary>What is no number is not written: nothing that is added or taken away would ever make it one again.</summary>
    public void SetFloat(float value)
    {
        if (float.IsNaN(value))
        {
            Log.Error($"\"{this}\" stays as it is: what was to be written is no number");
            return;
        }
        lock (Database)
        {
            AddUndoStepOfValue();
            real = value;
            Become(NodeType.Float);
        }
    }

    public void SetDecimal(decimal value)
    {
        lock (Database)
        {
            AddUndoStepOfValue();
            exact = value;
            Become(NodeType.Decimal);
        }
    }

    public void SetDateTime(DateTime value)
    {
        lock (Database)
        {
            // What was seen was about another moment.
            ForgetSeenAhead();
            SetString(value.ToString(DateFormats.DateAndTime, CultureInfo.InvariantCulture));
        }
    }

    public void SetDate(DateTime value) => SetString(value.ToString(DateFormats.Date, CultureInfo.InvariantCulture));
    public void SetTime(DateTime value) => SetString(value.ToString(DateFormats.Time, CultureInfo.InvariantCulture));

    internal void WriteValue(RecordWriter record)
    {
        switch (StoredKind)
        {
            case NodeType.Undefined or NodeType.Object:
                break;
            case NodeType.String:
                record.Value(text);
                break;
            case NodeType.Int or NodeType.Long or NodeType.Bool:
                record.Value(whole);
                break;
            case NodeType.Float:
                record.Value(real);
                break;
            case NodeType.Decimal:
                record.Value(exact.ToString(CultureInfo.InvariantCulture));
                break;
            default:
                if (text is not null) record.StoredValue(text);
                break;
        }
    }

    internal void ReadValue(JsonElement value)
    {
        switch (NodeType)
        {
            case NodeType.Undefined:
                break;
            case NodeType.String:
                text = RecordReader.Text(value);
                break;
            case NodeType.Int or NodeType.Bool:
                whole = unchecked((int)RecordReader.Long(value));
                break;
            case NodeType.Long:
                whole = RecordReader.Long(value);
                break;
            case NodeType.Float:
                real = (float)RecordReader.Double(value) is var number && float.IsNaN(number) ? 0f : number;
                break;
            case NodeType.Decimal:
                const NumberStyles Style = NumberStyles.AllowLeadingSign | NumberStyles.AllowDecimalPoint;
                decimal.TryParse(RecordReader.Text(value), Style, CultureInfo.InvariantCulture, out exact);
                break;
            default:
                Log.Error($"Chưa code cho value type này ({this}: {NodeType})");
                // Perhaps a newer game wrote it: it goes back to the disk as it came.
                if (NodeType != NodeType.Object) text = value.GetRawText();
                break;
        }
    }

    private void SetWhole(NodeType kind, long value)
    {
        lock (Database)
        {
            AddUndoStepOfValue();
            whole = value;
            Become(kind);
        }
    }

    /// <summary>Called before the value or its kind changes. The node keeps an id that it gets, since its record may be on the disk.</summary>
    private void AddUndoStepOfValue()
    {
        if (Database.IsUndoable)
        {
            var before = (SGNode)MemberwiseClone();
            Database.AddUndoStep(() =>
            {
                (text, whole, real, exact, coveredKind) = (before.text, before.whole, before.real, before.exact, before.coveredKind);
                NodeType = before.NodeType;
                MarkHolderChanged();
            });
        }
    }

    /// <summary>Marks the record also when the value is the old one.</summary>
    private void Become(NodeType kind)
    {
        NodeType = kind;
        coveredKind = NodeType.Undefined;
        MarkHolderChanged();
    }

    private InvalidOperationException NoNumber() => Unreadable(NodeType switch
    {
        NodeType.Object => "Node value is not primitive",
        NodeType.String => "Node value is not number",
        _ => "Not programmed for this value type yet: " + NodeType,
    });

    private InvalidOperationException Unreadable(string why) => new($"{why} ({this})");
}
