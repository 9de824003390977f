namespace Nimbrel.RxSystem;

/// <summary>A subscriber to a stream of events without a value. The stream calls Emit for each event.</summary>
public interface Observer
{
    void Emit();
}

/// <summary>A subscriber to a stream of values. The stream calls Emit for each value.</summary>
public interface Observer<in T>
{
    void Emit(T value);
}

/// <summary>A stream of events without a value.</summary>
public interface Observable
{
    /// <summary>Returns the subscription. Null if the observer is already subscribed or the stream is disposed.</summary>
    Disposable? Subscribe(Observer observer);
}

/// <summary>Emits values to its subscribers.</summary>
public interface Observable<out T>
{
    /// <inheritdoc cref="Observable.Subscribe"/>
    Disposable? Subscribe(Observer<T> observer);
}

public interface ISubject : Observer, Observable, Disposable;

public interface ISubject<T> : Observer<T>, Observable<T>, Disposable;

/// <summary>An observer that calls a callback. To subscribe the same callback several times, create an observer for each subscription.</summary>
public sealed class ObserverAction(Action action) : Observer
{
    public void Emit() => action();
}

/// <inheritdoc cref="ObserverAction"/>
public sealed class ObserverAction<T>(Action<T> action) : Observer<T>
{
    public void Emit(T value) => action(value);
}

/// <summary>An empty value, for events without data.</summary>
public readonly record struct Unit
{
    public static readonly Unit Default;

    public override int GetHashCode() => 0;

    public override string ToString() => "()";
}
