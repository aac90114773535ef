namespace Corvel.Engine;

/// <summary>Without a device the sound runs with the frames, so that everything that waits for it goes on.</summary>
public sealed class NoSoundDevice : ISoundDevice
{
    /// <summary>Takes the mix, for tests that listen.</summary>
    public Action<float[], int>? Heard;
    double owed;

    public double Advance(Mixer mixer)
    {
        owed += Time.Step * Mixer.Rate;
        int frames = (int)(owed + 1e-6);
        owed -= frames;
        var mix = mixer.Mix(frames);
        Heard?.Invoke(mix, frames);
        return mixer.Mixed / (double)Mixer.Rate;
    }

    public void Dispose() { }
}
