/*
 * Draws a random event from a list, moves it to the discards and raises it; once the list is
 * empty, the discards go back into it in shuffled order. Both lists change in place and together
 * hold the state of the round.
 */
using Corvel.Events;

namespace Corvel.Animations.Behaviours;

/// <summary>Raises events in random order, each once before any comes again.</summary>
public sealed class RandomScriptableEventInvoker : AnimatorModifier
{
    [Authored]
    List<ScriptableEvent> _events = [];

    readonly List<ScriptableEvent> _discarded = [];
    readonly System.Random _random = new(Random.Range(0, int.MaxValue));

    public override void Apply(StatePlayer animator) => InvokeRandom(_random, _events, _discarded);

    public static void InvokeRandom(System.Random random, List<ScriptableEvent> options, List<ScriptableEvent> discards)
    {
        ArgumentNullException.ThrowIfNull(random);
        ArgumentNullException.ThrowIfNull(options);
        ArgumentNullException.ThrowIfNull(discards);
        if (options.Count == 0)
            return;
        int at = Random.Range(0, options.Count);
        var picked = options[at];
        options.RemoveAt(at);
        discards.Add(picked);
        // With three events, the third draw empties the list. It is refilled before the event is
        // raised, so a listener that calls in again finds options to draw from.
        if (options.Count == 0)
        {
            options.AddRange(discards);
            discards.Clear();
            for (int i = options.Count - 1; i >= 1; i--)
            {
                int j = random.Next(i + 1);
                (options[i], options[j]) = (options[j], options[i]);
            }
        }
        picked.Live?.Invoke();
    }
}
