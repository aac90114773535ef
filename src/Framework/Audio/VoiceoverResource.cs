/*
 * Base of all that can be spoken: holds the authored timing, priority and queueing, and leaves the
 * choice of the clip to GetAudioClip in derived types. VoiceoverManager calls Reset before each
 * use and then reads clip and durations from here. Equality rests on a hash of name and settings,
 * which lets the manager's cache recognise a copy.
 */
using Corvel.Localization.Locales;
using Corvel.Localization.Services;

namespace Corvel.Voiceovers;

/// <summary>Something the narrator can say, and how it stands to what she says already. Each play works on a copy of its own.</summary>
public abstract class VoiceoverResource : DataAsset
{
    protected const int ArbitraryPrime1 = 17;
    protected const int ArbitraryPrime2 = 23;

    [Authored]
    protected string ResourceName = "";

    [Authored]
    float _delayDuration;

    [Authored]
    float _disableDuration;

    [Authored]
    float _postPlaybackDelayDuration;

    [Authored]
    float _playbackDuration;

    [Authored]
    bool _isForced;

    [Authored]
    bool _isQueueable;

    [Authored]
    VoiceoverInterruptPriority _priority;

    /// <summary>The length of what is said now, once it was asked for.</summary>
    protected float ClipLength;

    public string? LocaleOverride { get; set; }
    public override string Name
    {
        // Without a name of its own it goes by that of the asset.
        get => ResourceName.Length > 0 ? ResourceName : base.Name;
        set => base.Name = ResourceName = value ?? "";
    }
    public virtual VoiceoverInterruptPriority Priority
    {
        get => _priority;
        set => _priority = value;
    }
    public virtual SoundClip? AudioClip => GetAudioClip();
    public virtual bool IsForced
    {
        get => _isForced;
        set => _isForced = value;
    }
    public virtual bool IsQueueable
    {
        get => _isQueueable;
        set => _isQueueable = value;
    }
    public virtual float DelayDuration
    {
        get => _delayDuration;
        set => _delayDuration = value;
    }
    public virtual float DisableDuration
    {
        get => _disableDuration;
        set => _disableDuration = value;
    }
    public virtual float PlaybackDuration
    {
        get => GetPlaybackDuration();
        set => _playbackDuration = value;
    }
    public virtual float PostPlaybackDelayDuration
    {
        get => _postPlaybackDelayDuration;
        set => _postPlaybackDelayDuration = value;
    }

    public virtual void Reset()
    {
        // Makes GetPlaybackDuration measure again, since a different clip may be spoken next time.
        ClipLength = 0;
        // Fixes the asset's name as its own. This changes the hash, so it has to happen before the
        // resource serves as a key.
        if (ResourceName.Length == 0)
            ResourceName = base.Name;
    }

    public virtual float GetPlaybackDuration()
    {
        // Any authored value but zero wins over the clip: 5 gives 5 s for a clip of 3 s, while 0
        // gives 3. Without a clip the result is 0.
        if (MathF.Abs(_playbackDuration) >= float.Epsilon)
            return _playbackDuration;
        if (ClipLength == 0 && GetAudioClip() is { } clip)
            ClipLength = clip.Length;
        return ClipLength;
    }

    public virtual void OnEnded() { }

    public virtual void OnStarted() { }

    public abstract SoundClip? GetAudioClip();

    /// <summary>Assets and the copies made of them count as the same.</summary>
    public override bool Equals(object? other) => other is VoiceoverResource && other.GetHashCode() == GetHashCode();

    /// <summary>
    /// Changing the name, delay, rest, queueing or priority of a resource that is a key makes its
    /// entry unfindable. As Equals compares nothing but this hash, a setting that should tell
    /// resources apart has to be mixed in here.
    /// </summary>
    public override int GetHashCode()
    {
        int h = ArbitraryPrime1;
        if (ResourceName.Length > 0)
            h = Mix(h, ResourceName.GetHashCode());
        return Mix(
            Mix(Mix(Mix(h, DelayDuration.GetHashCode()), DisableDuration.GetHashCode()), IsQueueable.GetHashCode()),
            ((int)Priority).GetHashCode()
        );
    }

    /// <summary>
    /// Order counts: from 17, mixing 1 then 2 gives 9018, but 2 then 1 gives 9040. Overflow wraps
    /// around instead of throwing.
    /// </summary>
    protected static int Mix(int hash, int next) => unchecked(hash * ArbitraryPrime2 + next);

    /// <summary>
    /// Empty when there is no localization service or it has no locale, so callers can loop over it
    /// without a check.
    /// </summary>
    protected static List<Locale> Fallbacks =>
        CoreServices.Get<ILocalizationService>() is { Locale: { } locale } service ? service.GetFallbacks(locale) : [];
}
