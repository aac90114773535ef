namespace Corvel.Engine;

/// <summary>What a routine yields to wait. Yielding nothing waits for the next frame.</summary>
public static class Wait
{
    public sealed class EndOfFrameWait;

    public sealed class SecondsWait(float seconds, bool real)
    {
        public float Seconds { get; } = seconds;
        public bool Real { get; } = real;
    }

    sealed class Condition(Func<bool> keepWaiting) : IWaiting
    {
        public bool KeepWaiting => keepWaiting();
    }

    public static readonly EndOfFrameWait EndOfFrame = new();

    public static SecondsWait Seconds(float seconds) => new(seconds, false);

    public static SecondsWait RealSeconds(float seconds) => new(seconds, true);

    public static IWaiting While(Func<bool> condition) => new Condition(condition);

    public static IWaiting Until(Func<bool> condition) => new Condition(() => !condition());
}
