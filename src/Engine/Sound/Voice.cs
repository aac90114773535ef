namespace Corvel.Engine;

/// <summary>One playing sound. The fields above the line are the main thread's wishes, those below the mixer's state.</summary>
sealed class Voice
{
    public volatile VoiceOrder? Order;
    public volatile bool Paused;
    public volatile float Volume = 1;
    public volatile float Pitch = 1;
    public volatile float Cutoff = 22000;
    public volatile float Resonance = 1;
    public long EndAt = long.MaxValue;
    public Action<float[], int>? Filter;

    /// <summary>Nobody wants to hear it any more: it fades within a few milliseconds, so that nothing clicks.</summary>
    public volatile bool IsLeaving;

    public VoiceOrder? Playing;
    public double Position;
    public float Loudness = -1;
    public volatile bool Finished;
    public double Reported;
    public float L1;
    public float L2;
    public float R1;
    public float R2; // of the low pass
}
