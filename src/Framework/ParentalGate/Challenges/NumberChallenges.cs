/*
 * Holds the questions that are answered by typing digits. Each Reset sets Answer along with the
 * texts to show, and the shared base class compares typed input with Answer as text. Input of
 * another length is not passed on, so a half-typed number costs no attempt. The access code
 * differs from the others in that it takes its answer from AccessCodeAgeGate and swaps the keypads
 * itself.
 */
using System.Globalization;
using System.Text;
using Corvel.Localization.Services;

namespace Corvel.AgeGates;

/// <summary>A number to be typed digit by digit. What is shorter than the answer is still being typed.</summary>
public abstract class NumberChallenge(AgeGateViewUi? ui) : AgeGateChallenge(ui), IAnswerableChallenge
{
    public string Answer { get; protected set; } = "";

    public override void EnableUI() { }

    public override void DisableUI() { }

    public override void Attempt(string answer, Action<AgeGateChallengeResponse> onResponse)
    {
        // Both tests are needed: the first keeps an empty input from matching an unset Answer, the
        // second waits for the last digit. With Answer "70", typing "7" does nothing and "70" or
        // "71" is judged.
        if (Answer.Length > 0 && answer.Length == Answer.Length)
            base.Attempt(answer, onResponse);
    }

    public override bool IsValidResponse(string answer) => answer == Answer;
}

/// <summary>Digits that stand there as words: only who reads well finds their keys.</summary>
public class SequenceChallenge : NumberChallenge
{
    public const string Name = "Sequence";
    /// <summary>
    /// Read by Reset, so a change counts from the next question on.
    /// </summary>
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
        for (int i = 0; i < Length; i++)
        {
            int digit = Random.Range(0, 10);
            // Collected as text, so leading zeros and repeats survive: 0, 4, 4, 1 becomes "0441".
            answer.Append(digit);
            if (Localized($"AGEGATE_{digit}") is { Length: > 0 } word)
                prompt.Append(word).Append(", ");
        }
        (Answer, Prompt, Title) = (answer.ToString(), prompt.ToString().Trim(' ', ','), Localized("AGEGATE_NUMBERS"));
    }
}

public class MultiplicationChallenge(AgeGateViewUi? ui) : NumberChallenge(ui)
{
    public const string Name = "Multiplication";
    const int MostDraws = 200;

    static readonly int[] s_firstOperands = [2, 3, 4, 6, 7, 8, 9];
    static readonly int[] s_secondOperands = [2, 10];

    public override void Reset()
    {
        string previous = Answer;
        int first = 0;
        int second = 0;
        // The operand pairs give fourteen different products, from 4 to 90, so a repeat is rare
        // and soon drawn away.
        for (int draws = 0; draws < MostDraws && (draws == 0 || Answer == previous); draws++)
        {
            first = s_firstOperands[Random.Range(0, s_firstOperands.Length)];
            second = s_secondOperands[Random.Range(0, s_secondOperands.Length)];
            Answer = (first * second).ToString(CultureInfo.InvariantCulture);
        }
        if (Random.Range(0, 2) == 0)
            (first, second) = (second, first);
        Prompt = $"{LocalizedNumber(first)} x {LocalizedNumber(second)} = ?";
        Title = Localized("AGEGATE_MULTIPLICATION");
    }

    static string LocalizedNumber(int number)
    {
        string plain = number.ToString(CultureInfo.InvariantCulture);
        if (CoreServices.Get<ILocalizationService>() is not { } service)
            return plain;
        string localized = string.Concat(plain.Select(digit => service.GetText("AGEGATE_DIGIT_" + digit)));
        // An empty translation would leave a gap in the question, hence the fallback.
        return localized.Length > 0 ? localized : plain;
    }
}

/// <summary>The code by which developers reach their panel. Without one nobody passes.</summary>
public class AccessCodeChallenge(AgeGateViewUi? ui) : NumberChallenge(ui)
{
    public const string Name = "AccessCode";

    public override void EnableUI() => ShowKeypad(true);

    public override void DisableUI() => ShowKeypad(false);

    /// <summary>
    /// Digit keys and shape keys take turns: one set shows exactly when the other is hidden.
    /// </summary>
    void ShowKeypad(bool isShown)
    {
        AgeGateViewUi.Show(isShown, UI?.UserInputField, UI?.KeypadNumbers, UI?.InputLayout);
        AgeGateViewUi.Show(!isShown, UI?.KeypadShapes);
    }

    public override void Reset()
    {
        // Without a code Answer is empty, and Attempt then passes nothing on.
        Answer = AccessCodeAgeGate.Instance?.AccessCode ?? "";
        AttemptsCount = 1;
        MaxRetryCount = 0;
        Prompt = "";
        Title = "Please Enter Access Code";
    }
}
