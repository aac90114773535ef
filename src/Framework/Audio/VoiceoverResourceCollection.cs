/*
 * Base for resources made up of several others, of which one at a time is current. Derived types
 * decide what comes next or before. Reset, equality and hash take in the members, so altering the
 * list alters the collection's identity as a cache key.
 */
namespace Corvel.Voiceovers;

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
        // Members forget their measured length too, and may take on their names, which count in
        // this collection's hash. Empty places in the list are passed over.
        foreach (var member in _voiceovers)
            if (!ReferenceEquals(member, null))
                member.Reset();
    }

    public override bool Equals(object? other) =>
        other is VoiceoverResourceCollection collection && base.Equals(other) && _voiceovers.SequenceEqual(collection._voiceovers);

    public override int GetHashCode()
    {
        int h = Mix(ArbitraryPrime1, base.GetHashCode());
        // The same members in another order give another hash, and an empty place counts as 0.
        foreach (var member in _voiceovers)
            h = Mix(h, member?.GetHashCode() ?? 0);
        return h;
    }
}
