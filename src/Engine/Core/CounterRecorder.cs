namespace Corvel.Engine;

/// <summary>Notes one of the engine's numbers after each picture and keeps the newest of them.</summary>
public sealed class CounterRecorder
{
    readonly Func<long>? read;
    readonly long[] samples;
    int next;
    long sum;

    public CounterRecorder(string name, int capacity)
    {
        read = Counters.Find(name);
        samples = new long[Math.Max(1, capacity)];
    }

    /// <summary>Whether the engine knows a number of that name.</summary>
    public bool IsValid => read is not null;
    public bool IsRunning { get; private set; }
    public int Capacity => samples.Length;
    public int Count { get; private set; }

    public void Start()
    {
        if (!IsValid)
            return;
        IsRunning = true;
        Counters.Start(this);
    }

    public void Stop()
    {
        IsRunning = false;
        Counters.Stop(this);
    }

    internal void Note()
    {
        long now = read!();
        sum += now - samples[next];
        samples[next] = now;
        next = (next + 1) % samples.Length;
        Count = Math.Min(Count + 1, samples.Length);
    }

    /// <summary>The average of the kept numbers; 0 without any.</summary>
    public double Average => Count > 0 ? sum / (double)Count : 0;
}
