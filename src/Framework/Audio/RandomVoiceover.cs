/*
 * Picks the next voiceover at random from a pool that Refill copies from the list. Unless the mode
 * is PreviousIncluded, the last pick leaves the pool before the next draw; under PreviousExcluded
 * an empty pool is refilled. GetNextVoiceover keeps its pick as CurrentVoiceover, to which the
 * start and end calls are passed.
 */
namespace Corvel.Voiceovers;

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
        ClipLength = 0;
        _previousVoiceover = CurrentVoiceover;
        // A single entry is returned each time, whatever the mode, since its pool could run dry.
        if (Voiceovers.Count == 1)
            return CurrentVoiceover = Voiceovers[0];
        void Drop() => _randomPool.RemoveAll(v => ReferenceEquals(v, _previousVoiceover));
        if (_randomMode != RandomVoiceoverMode.PreviousIncluded)
            Drop();
        if (_randomMode == RandomVoiceoverMode.PreviousExcluded && _randomPool.Count == 0)
        {
            Refill();
            // The fresh pool holds the last pick again, so it is dropped once more. After A, B and
            // C in that order the pool is empty, and the next draw is from A and B.
            Drop();
        }
        return _randomPool.Count == 0 ? null : CurrentVoiceover = _randomPool[Random.Range(0, _randomPool.Count)];
    }

    public override VoiceoverResource? GetPreviousVoiceover() => _previousVoiceover;

    /// <summary>
    /// Makes a pick if there is none yet, so asking for the clip can change the state.
    /// </summary>
    public override SoundClip? GetAudioClip() => (CurrentVoiceover ?? GetNextVoiceover())?.GetAudioClip();

    public override void OnStarted() => CurrentVoiceover?.OnStarted();

    public override void OnEnded() => CurrentVoiceover?.OnEnded();

    public override int GetHashCode() => Mix(Mix(ArbitraryPrime1, base.GetHashCode()), (_disableMode, _randomMode).GetHashCode());
}
