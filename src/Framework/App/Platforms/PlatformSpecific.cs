/*
 * Keeps four values of one type, each with its own property. `Value`, `GetValue` and `SetValue`
 * read and write the Google Play one alone, so setting `Value` leaves the other three as they are.
 */
namespace Corvel.Initialization;

/// <summary>One value for each shop that the game is built for.</summary>
[Authored]
public abstract class PlatformSpecific<T>
{
    [Authored]
    T _amazon = default!;

    [Authored]
    T _apple = default!;

    [Authored]
    T _googlePlay = default!;

    [Authored]
    T _standalone = default!;

    protected PlatformSpecific() { }

    /// <summary>
    /// All four fields start equal; with a reference type they share one object until a setter
    /// replaces it.
    /// </summary>
    protected PlatformSpecific(T value) => _amazon = _apple = _googlePlay = _standalone = value;

    public T Amazon
    {
        get => _amazon;
        set => _amazon = value;
    }
    public T Apple
    {
        get => _apple;
        set => _apple = value;
    }
    public T GooglePlay
    {
        get => _googlePlay;
        set => _googlePlay = value;
    }
    public T Standalone
    {
        get => _standalone;
        set => _standalone = value;
    }
    public T Value
    {
        get => GetValue();
        set => SetValue(value);
    }

    public T GetValue() => _googlePlay;

    public void SetValue(T value) => _googlePlay = value;
}
