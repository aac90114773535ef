using Corvel.Initialization;
using Corvel.Localization.Locales;
using Corvel.Localization.Services;
using Corvel.Platforms;

namespace Corvel.Voiceovers;

public enum VoiceoverInterruptPriority
{
    VeryLow = -2000,
    Low = -1000,
    Medium = 0,
    Default = 0,
    High = 1000,
    VeryHigh = 2000,
}

public enum DisableDurationMode
{
    All = 0,
    Default = 0,
    Individual = 1,
}

public enum RandomVoiceoverMode
{
    Exhaustive = 0,
    Default = 0,
    PreviousExcluded = 1,
    PreviousIncluded = 2,
}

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

    public string? LocaleOverride { get; set; }
    public override string Name
    {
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
        if (ResourceName.Length == 0)
            ResourceName = base.Name;
    }

    public virtual float GetPlaybackDuration()
    {
        if (MathF.Abs(_playbackDuration) < float.Epsilon && GetAudioClip() is { } clip)
            _playbackDuration = clip.Length;
        return _playbackDuration;
    }

    public virtual void OnEnded() { }

    public virtual void OnStarted() { }

    public abstract SoundClip? GetAudioClip();

    /// <summary>Assets and the copies made of them count as the same.</summary>
    public override bool Equals(object? other) => other is VoiceoverResource && other.GetHashCode() == GetHashCode();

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

    protected static int Mix(int hash, int next) => unchecked(hash * ArbitraryPrime2 + next);

    protected static List<Locale> Fallbacks =>
        CoreServices.Get<ILocalizationService>() is { Locale: { } locale } service ? service.GetFallbacks(locale) : [];
}

/// <summary>One sentence, found by path: first in the language's folder.</summary>
public sealed class Voiceover : VoiceoverResource
{
    const string Folder = "Audio/VO/";

    [Authored]
    bool _isLocalized = true;

    [Authored]
    string AudioClipName = "";

    [Authored]
    SoundClip? _audioClip;

    SoundClip? LocalizedAudioClip;
    string? LocalizationKey;

    public bool IsLocalized
    {
        get => _isLocalized;
        set => _isLocalized = value;
    }

    public void SetAudioClip(SoundClip? clip)
    {
        _audioClip = clip;
        if (clip is not null)
            AudioClipName = clip.Name;
    }

    public override SoundClip? GetAudioClip()
    {
        if (AudioClipName.Length == 0)
            AudioClipName = Name;
        if (_audioClip is not null)
            return _audioClip;
        var locales = Fallbacks.Select(l => l.ID).ToList();
        if (LocalizationKey is null || !locales.Contains(LocalizationKey))
            LocalizedAudioClip = GetLocalizedAudioClip(AudioClipName, locales, true);
        if (!string.IsNullOrEmpty(LocaleOverride) && GetLocalizedAudioClip(AudioClipName, LocaleOverride, true) is { } wanted)
            LocalizedAudioClip = wanted;
        return LocalizedAudioClip ?? (_audioClip = Assets.ByPath<SoundClip>(Folder + AudioClipName));
    }

    public SoundClip? GetLocalizedAudioClip(string voiceoverName) =>
        GetLocalizedAudioClip(voiceoverName, Fallbacks.Select(l => l.ID).ToList(), true);

    public SoundClip? GetLocalizedAudioClip(string voiceoverName, string fallback, bool setLocalizationKey) =>
        GetLocalizedAudioClip(voiceoverName, [fallback], setLocalizationKey);

    public SoundClip? GetLocalizedAudioClip(string voiceoverName, IList<string> fallbacks, bool setLocalizationKey)
    {
        if (!_isLocalized)
            return null;
        foreach (string id in fallbacks)
        {
            if (Assets.ByPath<SoundClip>($"{Folder}{id}/{voiceoverName}") is not { } clip)
                continue;
            if (setLocalizationKey)
                LocalizationKey = id;
            return clip;
        }
        return null;
    }

    public override void OnEnded()
    {
        _audioClip?.UnloadData();
        _audioClip = null;
    }

    public override int GetHashCode() => Mix(Mix(ArbitraryPrime1, base.GetHashCode()), _isLocalized.GetHashCode());

    public override bool Equals(object? other) => base.Equals(other);

    public static bool operator ==(Voiceover? a, Voiceover? b) => a is null ? b is null : a.Equals(b);

    public static bool operator !=(Voiceover? a, Voiceover? b) => !(a == b);
}

/// <summary>One sentence, found by key.</summary>
public sealed class AddressableVoiceover : VoiceoverResource
{
    const string Folder = "Audio/VO/";
    AssetHandle? _handle;
    Locale? _locale;

    public override SoundClip? GetAudioClip()
    {
        if (CoreServices.Get<ILocalizationService>() is { } service)
        {
            if (!ReferenceEquals(_locale, service.Locale))
                Release();
            _locale = service.Locale;
            List<Locale> locales =
                string.IsNullOrEmpty(LocaleOverride) ? Fallbacks
                : Locale.Parse(LocaleOverride) is { } wanted ? [wanted]
                : [];
            if (_handle is null && TryGetAudioClipKey(Name, locales, out string key))
                _handle = Assets.ByKey<SoundClip>(key);
        }
        var clip = _handle?.Wait() as SoundClip;
        if (_handle is { Succeeded: false })
            Log.Error(_handle.Error, this);
        PlaybackDuration = clip?.Length ?? 0;
        return clip;
    }

    public static bool TryGetAudioClipKey(string name, IList<Locale> locales, out string result)
    {
        ArgumentNullException.ThrowIfNull(name);
        ArgumentNullException.ThrowIfNull(locales);
        foreach (string key in locales.Select(l => $"{Folder}{l.ID}/{name}").Append(Folder + name))
            if (IsValidKey(key))
            {
                result = key;
                return true;
            }
        result = "";
        return false;
    }

    public static bool IsValidKey(string key) => Assets.Has<SoundClip>(key ?? throw new ArgumentNullException(nameof(key)));

    void Release()
    {
        _handle?.Release();
        _handle = null;
    }

    public override void OnEnded() => Release();

    protected override void OnDestroyed() => Release();

    public override bool Equals(object? other) => other is AddressableVoiceover && base.Equals(other);

    public override int GetHashCode() => Mix(ArbitraryPrime1, base.GetHashCode());
}

[Authored]
public sealed class AssetBundleSettings
{
    [Authored]
    string _baseFileName = "voiceovers";

    [Authored]
    string _fileExtension = "bundle";

    [Authored]
    string _relativePath = "Bundles/";
    public string BaseFileName => _baseFileName;
    public string FileExtension => _fileExtension;
    public string RelativePath => _relativePath;
}

public sealed class VoiceoversSettings : ModuleSettings
{
    [Authored]
    AssetBundleSettings? _assetBundleSettings = new();

    [Authored]
    bool _isAudioEnabled = true;
    public AssetBundleSettings? AssetBundleSettings => _assetBundleSettings;
    public bool IsAudioEnabled => _isAudioEnabled;
}

/// <summary>One sentence, from the bundle of the current language.</summary>
public sealed class AssetBundleVoiceover : VoiceoverResource
{
    static Bundle? s_assetBundle;
    static string? s_localeID;

    static AssetBundleVoiceover() =>
        Statics.OnReset(() =>
        {
            s_assetBundle = null;
            s_localeID = null;
        });

    [Authored]
    string _audioClipName = "";

    SoundClip? _audioClip;

    public override SoundClip? GetAudioClip()
    {
        if (_audioClipName.Length == 0)
            _audioClipName = Name;
        string? id = CoreServices.Get<ILocalizationService>()?.Locale?.ID;
        if (id != s_localeID)
        {
            s_assetBundle?.Unload(true);
            s_assetBundle = null;
            _audioClip = null;
            s_localeID = id;
        }
        if (
            s_assetBundle is null
            && FrameworkSettings.Instance?.Get<VoiceoversSettings>()?.AssetBundleSettings is { } settings
            && GetAssetBundlePath(settings) is { } path
        )
            s_assetBundle = Bundle.Open(path);
        return _audioClip ??= s_assetBundle?.Load<SoundClip>(_audioClipName);
    }

    public static string? GetAssetBundlePath(AssetBundleSettings settings)
    {
        ArgumentNullException.ThrowIfNull(settings);
        string platform = PlatformDirectoryResolver.GetPlatformName(App.Platform);
        foreach (var locale in Fallbacks)
        {
            if (locale.ID.Length == 0)
                continue;
            string file =
                $"{settings.BaseFileName}.{locale.ID.ToLowerInvariant()}"
                + (settings.FileExtension.Length > 0 ? "." + settings.FileExtension : "");
            string own = System.IO.Path.Combine(Paths.Data, settings.RelativePath, platform, file);
            string shipped = System.IO.Path.Combine(Paths.Shipped, settings.RelativePath, platform, file);
            if (File.Exists(own))
                return own;
            if (CoreServices.Get<IApplicationService>()?.StreamingAssets.FileExists(shipped) ?? false)
                return shipped;
        }
        return null;
    }

    public static string? ConvertLegacyLocaleID(string? id) =>
        id?.ToUpperInvariant() switch
        {
            null => null,
            "ES_LA" => "es-419",
            "PT_BR" => "pt",
            _ => id.ToLowerInvariant().Replace('_', '-'),
        };

    public override void OnEnded()
    {
        _audioClip?.UnloadData();
        _audioClip = null;
    }

    public override bool Equals(object? other) => base.Equals(other);

    public override int GetHashCode() => base.GetHashCode();
}

public abstract class VoiceoverResourceCollection : VoiceoverResource
{
    [Authored]
    List<VoiceoverResource> _voiceovers = [];

    protected VoiceoverResource? CurrentVoiceover;

    public virtual List<VoiceoverResource> Voiceovers
    {
        get => _voiceovers;
        set => _voiceovers = value;
    }
    public virtual VoiceoverResource? Current
    {
        get => CurrentVoiceover;
        set => CurrentVoiceover = value;
    }
    public virtual VoiceoverResource? Next => GetNextVoiceover();
    public virtual VoiceoverResource? Previous => GetPreviousVoiceover();
    public abstract VoiceoverResource? GetNextVoiceover();
    public abstract VoiceoverResource? GetPreviousVoiceover();

    public override void Reset()
    {
        base.Reset();
        CurrentVoiceover = null;
        foreach (var member in _voiceovers)
            if (!ReferenceEquals(member, null))
                member.Reset();
    }

    public override bool Equals(object? other) =>
        other is VoiceoverResourceCollection collection && base.Equals(other) && _voiceovers.SequenceEqual(collection._voiceovers);

    public override int GetHashCode()
    {
        int h = Mix(ArbitraryPrime1, base.GetHashCode());
        foreach (var member in _voiceovers)
            h = Mix(h, member?.GetHashCode() ?? 0);
        return h;
    }
}

/// <summary>Says one of several things, as a person would.</summary>
public sealed class RandomVoiceover : VoiceoverResourceCollection
{
    [Authored]
    DisableDurationMode _disableMode;

    [Authored]
    RandomVoiceoverMode _randomMode;

    readonly List<VoiceoverResource> _randomPool = [];
    VoiceoverResource? _previousVoiceover;

    public DisableDurationMode DisableMode
    {
        get => _disableMode;
        set => _disableMode = value;
    }
    public RandomVoiceoverMode RandomMode
    {
        get => _randomMode;
        set => _randomMode = value;
    }
    public override List<VoiceoverResource> Voiceovers
    {
        get => base.Voiceovers;
        set
        {
            base.Voiceovers = value;
            Refill();
        }
    }

    protected override void OnEnabled() => Refill();

    void Refill()
    {
        _randomPool.Clear();
        _randomPool.AddRange(base.Voiceovers);
    }

    public override void Reset()
    {
        base.Reset();
        _previousVoiceover = null;
        Refill();
    }

    public override VoiceoverResource? GetNextVoiceover()
    {
        _previousVoiceover = CurrentVoiceover;
        if (Voiceovers.Count == 1)
            return CurrentVoiceover = Voiceovers[0];
        void Drop() => _randomPool.RemoveAll(v => ReferenceEquals(v, _previousVoiceover));
        if (_randomMode != RandomVoiceoverMode.PreviousIncluded)
            Drop();
        if (_randomMode == RandomVoiceoverMode.PreviousExcluded && _randomPool.Count == 0)
        {
            Refill();
            Drop();
        }
        return _randomPool.Count == 0 ? null : CurrentVoiceover = _randomPool[Random.Range(0, _randomPool.Count)];
    }

    public override VoiceoverResource? GetPreviousVoiceover() => _previousVoiceover;

    public override SoundClip? GetAudioClip() => (CurrentVoiceover ?? GetNextVoiceover())?.GetAudioClip();

    public override void OnStarted() => CurrentVoiceover?.OnStarted();

    public override void OnEnded() => CurrentVoiceover?.OnEnded();

    public override int GetHashCode() => Mix(Mix(ArbitraryPrime1, base.GetHashCode()), (_disableMode, _randomMode).GetHashCode());

    public override bool Equals(object? other) => base.Equals(other);
}

/// <summary>Says several things one after another.</summary>
public sealed class VoiceoverSequence : VoiceoverResourceCollection
{
    [Authored]
    bool _isLooping;

    int _currentIndex;

    public bool IsLooping
    {
        get => _isLooping;
        set => _isLooping = value;
    }
    public int CurrentIndex
    {
        get => _currentIndex;
        set => SetCurrentIndex(value);
    }
    public VoiceoverResource? First => Voiceovers.FirstOrDefault();
    public VoiceoverResource? Last => Voiceovers.LastOrDefault();
    public bool IsCurrentFirst => ReferenceEquals(Current, First);
    public bool IsCurrentLast => ReferenceEquals(Current, Last);
    public override VoiceoverResource? Current
    {
        get => GetCurrentVoiceover();
        set
        {
            if (!ReferenceEquals(value, null))
                SetCurrentVoiceover(value);
        }
    }

    public VoiceoverResource? GetCurrentVoiceover() => (uint)_currentIndex < (uint)Voiceovers.Count ? Voiceovers[_currentIndex] : null;

    public void SetCurrentVoiceover(VoiceoverResource resource)
    {
        if (Voiceovers.FindIndex(v => ReferenceEquals(v, resource) || resource.Equals(v)) is >= 0 and var at)
            SetCurrentIndex(at);
    }

    public void SetCurrentIndex(int index)
    {
        if ((uint)index >= (uint)Voiceovers.Count)
            return;
        _currentIndex = index;
        CurrentVoiceover = Voiceovers[index];
    }

    public override void Reset()
    {
        base.Reset();
        SetCurrentIndex(0);
    }

    public override SoundClip? GetAudioClip() => (CurrentVoiceover ??= GetCurrentVoiceover())?.GetAudioClip();

    public override float GetPlaybackDuration() => (CurrentVoiceover ??= GetCurrentVoiceover())?.GetPlaybackDuration() ?? 0;

    public override VoiceoverResource? GetNextVoiceover() => GetNextItem(Voiceovers, _currentIndex, _isLooping);

    public override VoiceoverResource? GetPreviousVoiceover() => GetPreviousItem(Voiceovers, _currentIndex, _isLooping);

    public static VoiceoverResource? GetNextItem(List<VoiceoverResource>? list, int index, bool isLooping)
    {
        if (list is not { Count: > 0 } || index >= list.Count)
            return null;
        int next = isLooping ? (index + 1) % list.Count : index + 1;
        return (uint)next < (uint)list.Count ? list[next] : null;
    }

    public static VoiceoverResource? GetPreviousItem(List<VoiceoverResource>? list, int index, bool isLooping)
    {
        if (list is not { Count: > 0 } || index < 0)
            return null;
        int previous = isLooping && index == 0 ? list.Count - 1 : index - 1;
        return (uint)previous < (uint)list.Count ? list[previous] : null;
    }

    public override int GetHashCode() => Mix(Mix(ArbitraryPrime1, base.GetHashCode()), _isLooping.GetHashCode());

    public override bool Equals(object? other) => base.Equals(other);
}
