namespace Corvel.Debugging.Dashboard.Statistics.Profilers;

public enum ProfilerCategory
{
    Memory,
    Render,
}

/// <summary>Watches one of the engine's counters.</summary>
public abstract class CorvelProfilerRecorder
{
    CounterRecorder? _profiler;
    int _sampleRange = 500;

    /// <summary>The counter's name, shown as it is.</summary>
    public abstract string Key { get; }
    public abstract ProfilerCategory Category { get; }

    /// <summary>How many of the newest pictures the average covers. Set it before `Initialize`.</summary>
    public int SetSamplingSize
    {
        set => _sampleRange = value;
    }

    public void Initialize() => _profiler = new CounterRecorder(Key, _sampleRange);

    public void Start() => _profiler?.Start();

    public void Stop() => _profiler?.Stop();

    public virtual double GetAsAverage() => _profiler is { IsRunning: true } running ? running.Average : 0;

    public static double BytesToMb(double bytes) => bytes / 1024 / 1024;
}

public abstract class RenderRecorder(string key) : CorvelProfilerRecorder
{
    public override string Key => key;
    public override ProfilerCategory Category => ProfilerCategory.Render;
}

/// <summary>Shown in MiB.</summary>
public abstract class MemoryRecorder(string key) : CorvelProfilerRecorder
{
    public override string Key => key;
    public override ProfilerCategory Category => ProfilerCategory.Memory;

    public override double GetAsAverage() => BytesToMb(base.GetAsAverage());
}
