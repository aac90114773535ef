/*
 * Stands in for a microphone where none is supported: it reports no recording and a fixed
 * frequency range.
 */
namespace Corvel.Hardware.Devices;

public interface IMicrophone : IHardwareDevice
{
    SoundClip? Audio { get; }
    bool IsRecording { get; }
    int RecordingPosition { get; }
    void GetFrequencyRange(out int min, out int max);
    void StartRecording(bool isLooping, int length, int sampleRate);
    void StopRecording(bool discardAudio);
}

/// <summary>Nothing is recorded.</summary>
public sealed class GenericMicrophone : IMicrophone
{
    public GenericMicrophone(string id) => ArgumentNullException.ThrowIfNull(id);

    public SoundClip? Audio { get; set; }
    public bool IsRecording => false;
    public int RecordingPosition => 0;

    public void GetFrequencyRange(out int min, out int max) => (min, max) = (0, 1);

    /// <summary>
    /// Does nothing, so IsRecording stays false and Audio is not filled.
    /// </summary>
    public void StartRecording(bool isLooping, int length, int sampleRate) { }

    public void StopRecording(bool discardAudio)
    {
        // Only a clip set from outside can be dropped here.
        if (discardAudio)
            Audio = null;
    }
}
