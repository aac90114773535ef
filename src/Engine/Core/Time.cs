using System.Diagnostics;

namespace Corvel.Engine;

/// <summary>Frame times, fixed while a frame runs. A frame always lasts a 60th of a second of game time.</summary>
public static class Time
{
    public const double Step = 1 / 60.0;

    static double now;
    static double realNow;
    static double lost;
    static IClock clock = new SystemClock();

    static Time() =>
        Statics.OnReset(() =>
        {
            now = 0;
            realNow = 0;
            lost = 0;
            Scale = 1;
            FrameCount = 0;
            Delta = (float)Step;
            UnscaledDelta = (float)Step;
            clock = new SystemClock();
        });

    /// <summary>Speed of game time; 0 stops it.</summary>
    public static float Scale { get; set; } = 1;

    /// <summary>Seconds of game time since the last frame.</summary>
    public static float Delta { get; private set; } = (float)Step;

    /// <summary>Real seconds since the last frame, whatever the scale. After a hang they hold the whole lost time.</summary>
    public static float UnscaledDelta { get; private set; } = (float)Step;

    /// <summary>Sum of all `Delta`.</summary>
    public static float Now => (float)now;
    public static double ExactNow => now;

    /// <summary>Sum of all `UnscaledDelta`.</summary>
    public static float RealNow => (float)realNow;
    public static double ExactRealNow => realNow;
    public static int FrameCount { get; private set; }

    /// <summary>Seconds on the real clock itself, for measuring.</summary>
    public static double Exact => clock.Seconds;

    /// <summary>The wall clock and the stopwatch; tests replace it.</summary>
    public static IClock Clock
    {
        get => clock;
        set => clock = value;
    }
    public static DateTime UtcNow => clock.UtcNow;
    public static DateTime LocalNow => clock.UtcNow.ToLocalTime();
    public static long UnixSeconds => new DateTimeOffset(clock.UtcNow, TimeSpan.Zero).ToUnixTimeSeconds();

    /// <summary>Call it when the game hung or slept: the next frame adds the time to `UnscaledDelta`.</summary>
    public static void Lose(double seconds) => lost += seconds;

    internal static void Advance()
    {
        FrameCount++;
        double delta = Step * Scale;
        double unscaled = Step + lost;
        lost = 0;
        Delta = (float)delta;
        UnscaledDelta = (float)unscaled;
        now += delta;
        realNow += unscaled;
    }
}

public interface IClock
{
    DateTime UtcNow { get; }
    double Seconds { get; }
}

public sealed class SystemClock : IClock
{
    public DateTime UtcNow => DateTime.UtcNow;
    public double Seconds => Stopwatch.GetTimestamp() / (double)Stopwatch.Frequency;
}
