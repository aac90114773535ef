/*
 * Remembers the last reported sound route as a string and tells listeners when it changes. One
 * instance is shared through a static field: Instance creates its own scene object on first use,
 * or a component that wakes earlier takes that place.
 */
namespace Corvel.Audio.Interop;

/// <summary>Where the sound comes out.</summary>
public sealed class AudioRouteListener : Component
{
    public const string AirplayRoute = "Airplay";
    public const string HeadphonesRoute = "Headphones";
    public const string SpeakerRoute = "Speaker";
    static AudioRouteListener? s_instance;

    public event Action<string>? OnAudioRouteChanged;
    public string CurrentAudioRoute { get; private set; } = "Unknown";
    public static bool IsInstanceNull => s_instance == null;
    public static AudioRouteListener Instance => s_instance ??= new SceneObject(nameof(AudioRouteListener)).Add<AudioRouteListener>();

    protected override void OnWake()
    {
        s_instance ??= this;
        Owner.Keep();
    }

    protected override void OnDestroyed() => s_instance = null;

    [Callable]
    public void AudioRouteChangedCallback(string newAudioRoute)
    {
        if (newAudioRoute == CurrentAudioRoute)
            return;
        // Stored before the event, so a listener that reads CurrentAudioRoute sees the new route.
        CurrentAudioRoute = newAudioRoute;
        OnAudioRouteChanged?.Invoke(newAudioRoute);
    }
}
