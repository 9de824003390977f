using System.Globalization;
using System.Text.Json;

namespace Nimbrel.SaveGameSystem;

// Reads and writes the node's value. Numbers are converted to the requested type. Any other type mismatch throws an exception.
public sealed partial class SGNode
{
    // The node's kind determines which of these fields is valid.
    private string? text;
    private long integerValue;
    private float floatValue;
    private decimal decimalValue;

    public static readonly DateTime DefaultDateTime = DateTime.MinValue;
    public static readonly DateTime DefaultDate = DateTime.MinValue;
    public static readonly DateTime DefaultTime = DateTime.MinValue;

    /// <summary>If the clock advances by more than this between two updates, the player probably changed the clock.</summary>
    private static readonly TimeSpan MaxAbsence = TimeSpan.FromDays(365);

    private static readonly TimeSpan MinNoteInterval = TimeSpan.FromHours(1);

    /// <summary>Keys under which <see cref="EstimatePastDateTime"/> saves its last update and the seconds counted until then.</summary>
    private (string LastUpdate, string SecondsCounted) AheadKeys => (Key + "_seen_ahead", Key + "_passed_ahead");

    public string StringValue { get => GetString(); set => SetString(value); }
    public int IntValue { get => GetInt(); set => SetInt(value); }
    public float FloatValue { get => GetFloat(); set => SetFloat(value); }
    public long LongValue { get => GetLong(); set => SetLong(value); }
    public decimal DecimalValue { get => GetDecimal(); set => SetDecimal(value); }
    public bool BoolValue { get => GetBool(); set => SetBool(value); }
    public DateTime DateTimeValue { get => GetDateTime(); set => SetDateTime(value); }
    public DateTime DateValue { get => GetDate(); set => SetDate(value); }
    public DateTime TimeValue { get => GetTime(); set => SetTime(value); }

    /// <summary>Returns the stored string. Null if the node was set to null, despite the non-nullable return type.</summary>
    public string GetString(string defaultValue = "") => NodeType switch
    {
        NodeType.Undefined => defaultValue,
        NodeType.String => text!,
        _ => throw CreateReadError("Node value is not string"),
    };

    public int GetInt(int defaultValue = 0) => NodeType switch
    {
        NodeType.Undefined => defaultValue,
        // Returns only the low 32 bits of a Long.
        NodeType.Int or NodeType.Bool or NodeType.Long => unchecked((int)integerValue),
        NodeType.Float => (int)floatValue,
        NodeType.Decimal => (int)decimalValue,
        _ => throw CreateNotNumberError(),
    };

    public float GetFloat(float defaultValue = 0) => NodeType switch
    {
        NodeType.Undefined => defaultValue,
        NodeType.Int or NodeType.Bool or NodeType.Long => integerValue,
        NodeType.Float => floatValue,
        NodeType.Decimal => (float)decimalValue,
        _ => throw CreateNotNumberError(),
    };

    public long GetLong(long defaultValue = 0) => NodeType switch
    {
        NodeType.Undefined => defaultValue,
        NodeType.Int or NodeType.Bool or NodeType.Long => integerValue,
        NodeType.Float => (long)floatValue,
        NodeType.Decimal => (long)decimalValue,
        _ => throw CreateNotNumberError(),
    };

    public decimal GetDecimal(decimal defaultValue = 0) => NodeType switch
    {
        NodeType.Undefined => defaultValue,
        NodeType.Int or NodeType.Bool or NodeType.Long => integerValue,
        NodeType.Float => (decimal)floatValue,
        NodeType.Decimal => decimalValue,
        _ => throw CreateNotNumberError(),
    };

    public bool GetBool(bool defaultValue = false) => NodeType == NodeType.Undefined ? defaultValue : GetInt() != 0;

    /// <summary>Returns the stored date and time. A time without a date means today.</summary>
    public DateTime GetDateTime(DateTime defaultValue = default)
    {
        var stored = GetString();
        if (string.IsNullOrEmpty(stored)) return defaultValue;
        if (DateFormats.TryParse(stored, out var moment)) return moment;
        throw new FormatException($"String was not recognized as a valid DateTime. ({this}: \"{stored}\")");
    }

    public DateTime GetDate(DateTime defaultValue = default) => string.IsNullOrEmpty(GetString()) ? defaultValue : GetDateTime().Date;

    /// <summary>Like <see cref="GetDate"/>, but returns <see cref="DefaultDate"/> if the string is not a date.</summary>
    public DateTime GetDateOrDefault() => GetDateTimeOrDefault().Date;

    /// <summary>Returns the stored time of a past event, or an estimate if the stored time is in the future.</summary>
    public DateTime GetPastDateTime()
    {
        lock (Database)
        {
            var (moment, now) = (GetDateTimeOrDefault(), Clock.Now);
            if (moment <= now)
            {
                ClearEstimate();
                return moment;
            }
            var since = EstimatePastDateTime();
            // A time up to a day ahead was probably saved in another time zone, so replace it.
            // If it is further ahead, the clock may be wrong now, so keep it.
            if (moment - now <= TimeSpan.FromDays(1)) SetDateTime(since);
            return since;
        }
    }

    /// <summary>Returns the time at which this method was first called. Used in place of a stored time that lies in the future.</summary>
    public DateTime EstimatePastDateTime()
    {
        lock (Database)
        {
            var (now, lastUpdate, secondsCounted) = (Clock.Now, Holder[AheadKeys.LastUpdate], Holder[AheadKeys.SecondsCounted]);
            var step = now - lastUpdate.GetDateTimeOrDefault();
            // A step backwards or a very long one means that the clock was changed, so it does not count as time passed.
            var isJump = step < TimeSpan.Zero || step > MaxAbsence;
            var seconds = Math.Max(0, secondsCounted.IntValue + (isJump ? 0 : (int)step.TotalSeconds));
            if (isJump || step > MinNoteInterval) (lastUpdate.DateTimeValue, secondsCounted.IntValue) = (now, seconds);
            return now.AddSeconds(-seconds);
        }
    }

    /// <summary>Deletes the estimate of <see cref="EstimatePastDateTime"/>, so that the next call makes a new one.</summary>
    public void ClearEstimate()
    {
        lock (Database)
            foreach (var key in (ReadOnlySpan<string>)[AheadKeys.LastUpdate, AheadKeys.SecondsCounted])
                if (Holder.TryGetChild(key, out var note)) note.Delete();
    }

    /// <summary>Returns the stored date and time, or <see cref="DefaultDateTime"/> if the string is not a date.</summary>
    public DateTime GetDateTimeOrDefault()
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

    /// <summary>Returns the stored time, with its date if there is one.</summary>
    public DateTime GetTime(DateTime defaultValue = default) => GetDateTime(defaultValue);

    /// <summary>True if the stored time and <paramref name="other"/> have the same hour, minute and second, regardless of the date.</summary>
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
            SetKind(NodeType.String);
        }
    }

    public void SetInt(int value) => SetWhole(NodeType.Int, value);
    public void SetLong(long value) => SetWhole(NodeType.Long, value);
    public void SetBool(bool value) => SetWhole(NodeType.Bool, value ? 1 : 0);

    /// <summary>Sets the value. Rejects NaN, because every later sum would be NaN, too.</summary>
    public void SetFloat(float value)
    {
        if (float.IsNaN(value))
        {
            Log.Error($"Cannot write NaN to \"{this}\", which keeps its value");
            return;
        }
        lock (Database)
        {
            AddUndoStepOfValue();
            floatValue = value;
            SetKind(NodeType.Float);
        }
    }

    public void SetDecimal(decimal value)
    {
        lock (Database)
        {
            AddUndoStepOfValue();
            decimalValue = value;
            SetKind(NodeType.Decimal);
        }
    }

    public void SetDateTime(DateTime value)
    {
        lock (Database)
        {
            // Delete the estimate, because it was made for the previous value.
            ClearEstimate();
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
                record.Value(integerValue);
                break;
            case NodeType.Float:
                record.Value(floatValue);
                break;
            case NodeType.Decimal:
                record.Value(decimalValue.ToString(CultureInfo.InvariantCulture));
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
                integerValue = unchecked((int)RecordReader.Long(value));
                break;
            case NodeType.Long:
                integerValue = RecordReader.Long(value);
                break;
            case NodeType.Float:
                floatValue = (float)RecordReader.Double(value) is var number && float.IsNaN(number) ? 0f : number;
                break;
            case NodeType.Decimal:
                const NumberStyles Style = NumberStyles.AllowLeadingSign | NumberStyles.AllowDecimalPoint;
                decimal.TryParse(RecordReader.Text(value), Style, CultureInfo.InvariantCulture, out decimalValue);
                break;
            default:
                Log.Error($"Chưa code cho value type này ({this}: {NodeType})");
                // Keep the raw text. A later version of the game may have written this value, and must find it unchanged.
                if (NodeType != NodeType.Object) text = value.GetRawText();
                break;
        }
    }

    private void SetWhole(NodeType kind, long value)
    {
        lock (Database)
        {
            AddUndoStepOfValue();
            integerValue = value;
            SetKind(kind);
        }
    }

    /// <summary>Adds an undo step that restores the current value and its kind.</summary>
    private void AddUndoStepOfValue()
    {
        if (Database.IsUndoable)
        {
            var previous = (SGNode)MemberwiseClone();
            Database.AddUndoStep(() =>
            {
                // Keep the node's current id, because a record may already be stored under it. Restore everything else.
                (text, integerValue, floatValue, decimalValue) = (previous.text, previous.integerValue, previous.floatValue, previous.decimalValue);
                shadowedKind = previous.shadowedKind;
                NodeType = previous.NodeType;
                MarkHolderChanged();
            });
        }
    }

    /// <summary>Sets the node's kind and marks the record that holds the node as changed.</summary>
    private void SetKind(NodeType kind)
    {
        NodeType = kind;
        shadowedKind = NodeType.Undefined;
        MarkHolderChanged();
    }

    private InvalidOperationException CreateNotNumberError() => CreateReadError(NodeType switch
    {
        NodeType.Object => "Node value is not primitive",
        NodeType.String => "Node value is not number",
        _ => "Not programmed for this value type yet: " + NodeType,
    });

    private InvalidOperationException CreateReadError(string reason) => new($"{reason} ({this})");
}
