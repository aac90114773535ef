/*
 * Finds the animator events authored under a string key; the first match wins, and an unknown key
 * gives an empty pair, not null.
 */
namespace Corvel.Animations.Events;

[Authored]
public sealed class StringEventPair
{
    [Authored]
    public string? Key;

    [Authored]
    public ScriptableAnimatorStateEvent? AnimatorStateEvent;

    [Authored]
    public ScriptableAnimatorStateMachineEvent? AnimatorStateMachineEvent;
}

public sealed class ScriptableStringAnimatorEventPairings : DataAsset
{
    /// <summary>
    /// Shared by failed lookups, so callers must not write to its fields.
    /// </summary>
    static readonly StringEventPair s_none = new();

    [Authored]
    List<StringEventPair> _stringEventPairs = [];

    public StringEventPair Find(string key) => _stringEventPairs.Find(p => p.Key == key) ?? s_none;
}
