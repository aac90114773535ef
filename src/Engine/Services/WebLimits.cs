namespace Corvel.Engine;

/// <summary>How much and how long a request takes from a server that means no good.</summary>
public sealed record WebLimits
{
    /// <summary>For receivers, which have limits of their own.</summary>
    public static readonly WebLimits None = new();

    /// <summary>For an answer that is kept in memory.</summary>
    public static readonly WebLimits Answer = new() { LargestBody = 64 << 20, LongestSilence = TimeSpan.FromSeconds(60) };

    /// <summary>For a HEAD, whose callers wait without a limit of their own.</summary>
    public static readonly WebLimits Head = new() { LongestSilence = TimeSpan.FromSeconds(30) };

    public long LargestBody { get; init; } = long.MaxValue;

    /// <summary>Between two pieces, and before the first.</summary>
    public TimeSpan LongestSilence { get; init; } = Timeout.InfiniteTimeSpan;
}
