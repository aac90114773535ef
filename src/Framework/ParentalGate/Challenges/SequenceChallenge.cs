/*
 * Spells out random digits as localized words and expects the digits themselves in the same order.
 * Reset builds answer and prompt side by side; the inherited Attempt waits until Length digits are
 * typed.
 */
using System.Text;

namespace Corvel.AgeGates;

/// <summary>Digits that stand there as words: only who reads well finds their keys.</summary>
public class SequenceChallenge : NumberChallenge
{
    public const string Name = "Sequence";
    public int Length = 4;

    public SequenceChallenge(AgeGateViewUi? ui, Dictionary<string, object?>? parameters)
        : base(ui)
    {
        SetGateType(Name);
        MoveToLayer(ui, parameters);
    }

    public override void Reset()
    {
        var (answer, prompt) = (new StringBuilder(), new StringBuilder());
        // Digits 3, 0, 7, 7 give the answer "3077" and four words, whose last comma is trimmed
        // off.
        for (int i = 0; i < Length; i++)
        {
            int digit = Random.Range(0, 10);
            answer.Append(digit);
            if (Localized($"AGEGATE_{digit}") is { Length: > 0 } word)
                prompt.Append(word).Append(", ");
        }
        (Answer, Prompt, Title) = (answer.ToString(), prompt.ToString().Trim(' ', ','), Localized("AGEGATE_NUMBERS"));
    }
}
