/*
 * Plays its members in list order, with _currentIndex as the place and CurrentVoiceover as the
 * member found there. SetCurrentIndex changes both together, and clip and duration come from that
 * member alone. When a line is over, VoiceoverManager asks IsCurrentLast and Next, then calls GoOn
 * and starts the same sequence again.
 */
namespace Corvel.Voiceovers;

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
    public bool IsCurrentFirst => _currentIndex == 0;
    /// <summary>
    /// Also true for an empty list, as 0 &gt;= -1.
    /// </summary>
    public bool IsCurrentLast => _currentIndex >= Voiceovers.Count - 1;
    public override VoiceoverResource? Current
    {
        get => GetCurrentVoiceover();
        set
        {
            if (!ReferenceEquals(value, null))
                SetCurrentVoiceover(value);
        }
    }

    /// <summary>
    /// As uint a negative index becomes a huge number, so one comparison catches both ends.
    /// </summary>
    public VoiceoverResource? GetCurrentVoiceover() => (uint)_currentIndex < (uint)Voiceovers.Count ? Voiceovers[_currentIndex] : null;

    public void SetCurrentVoiceover(VoiceoverResource resource)
    {
        // Finds the first match: in a list A, B, A, choosing A leads to place 0, even if the
        // second A was meant.
        if (Voiceovers.FindIndex(v => ReferenceEquals(v, resource) || resource.Equals(v)) is >= 0 and var at)
            SetCurrentIndex(at);
    }

    public void SetCurrentIndex(int index)
    {
        // An index outside the list is ignored and the place stays as it was.
        if ((uint)index >= (uint)Voiceovers.Count)
            return;
        _currentIndex = index;
        CurrentVoiceover = Voiceovers[index];
    }

    /// <summary>Goes on to the next line. It counts places, since a line may come twice.</summary>
    public void GoOn() => SetCurrentIndex(_isLooping ? (_currentIndex + 1) % Voiceovers.Count : _currentIndex + 1);

    public override void Reset()
    {
        base.Reset();
        // Has to follow the base, which clears CurrentVoiceover. With an empty list it stays null.
        SetCurrentIndex(0);
    }

    public override SoundClip? GetAudioClip() => (CurrentVoiceover ??= GetCurrentVoiceover())?.GetAudioClip();

    /// <summary>
    /// Takes the length of the current line, so a duration authored on the sequence itself is not
    /// used.
    /// </summary>
    public override float GetPlaybackDuration() => (CurrentVoiceover ??= GetCurrentVoiceover())?.GetPlaybackDuration() ?? 0;

    public override VoiceoverResource? GetNextVoiceover() => GetNextItem(Voiceovers, _currentIndex, _isLooping);

    public override VoiceoverResource? GetPreviousVoiceover() => GetPreviousItem(Voiceovers, _currentIndex, _isLooping);

    public static VoiceoverResource? GetNextItem(List<VoiceoverResource>? list, int index, bool isLooping)
    {
        if (list is not { Count: > 0 } || index >= list.Count)
            return null;
        // For three items and index 2, looping gives item 0, otherwise 3 is out of range and the
        // result is null. A single looping item is followed by itself.
        int next = isLooping ? (index + 1) % list.Count : index + 1;
        return (uint)next < (uint)list.Count ? list[next] : null;
    }

    public static VoiceoverResource? GetPreviousItem(List<VoiceoverResource>? list, int index, bool isLooping)
    {
        if (list is not { Count: > 0 } || index < 0)
            return null;
        // Index 0 of three gives item 2 when looping, otherwise -1 and so null.
        int previous = isLooping && index == 0 ? list.Count - 1 : index - 1;
        return (uint)previous < (uint)list.Count ? list[previous] : null;
    }

    public override int GetHashCode() => Mix(Mix(ArbitraryPrime1, base.GetHashCode()), _isLooping.GetHashCode());
}
