/*
 * Wraps a value and a Subject so that code can both read the current state and react to writes.
 * Assigning Value stores it and then emits it, while the subscribe methods hand the callback to
 * the subject and return its handle. The typed subclasses add an implicit conversion, so they can
 * stand where the plain value is expected.
 */
namespace Nimbrel.RxSystem;

/// <summary>Value that notifies subscribers of every write, even of the same value, but not on subscription.</summary>
public class VariableRx<T>
{
    private readonly Subject<T> subject = new();
    private T value;

    public VariableRx() : this(default!) { }

    public VariableRx(T value) => this.value = value;

    public T Value
    {
        get => value;
        set
        {
            // Stored before emitting, so a subscriber that reads Value during the callback already
            // sees the new value.
            this.value = value;
            subject.Emit(value);
        }
    }

    public Disposable? Subscribe(Action<T> onEmit) => subject.Subscribe(onEmit);
    public Disposable? SubscribeOnce(Action<T> onEmit) => subject.SubscribeOnce(onEmit);

    public Disposable? SubscribeUntilDestroy(Action<T> onEmit, EngineObject? engineObject) =>
        subject.SubscribeUntilDestroy(onEmit, engineObject);

    public Disposable? SubscribeOnceUntilDestroy(Action<T> onEmit, EngineObject? engineObject) =>
        subject.SubscribeOnceUntilDestroy(onEmit, engineObject);
}

public sealed class BoolRx : VariableRx<bool>
{
    public static implicit operator bool(BoolRx x) => x.Value;
}

public sealed class ByteRx : VariableRx<byte>
{
    public static implicit operator byte(ByteRx x) => x.Value;
}

public sealed class DoubleRx : VariableRx<double>
{
    public static implicit operator double(DoubleRx x) => x.Value;
}

public sealed class FloatRx : VariableRx<float>
{
    public static implicit operator float(FloatRx x) => x.Value;
}

/// <summary>
/// Has no constructor that takes a value, so a new IntRx starts at 0.
/// </summary>
public sealed class IntRx : VariableRx<int>
{
    public static implicit operator int(IntRx x) => x.Value;
}

public sealed class LongRx : VariableRx<long>
{
    public static implicit operator long(LongRx x) => x.Value;
}
