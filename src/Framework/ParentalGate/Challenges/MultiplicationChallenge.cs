/*
 * Asks for a product of two small factors and keeps the result as the text to be typed. Reset
 * draws the factors, fixes Answer, then builds the prompt from localized digits; the inherited
 * Attempt compares what was typed with Answer.
 */
using System.Globalization;
using Corvel.Localization.Services;

namespace Corvel.AgeGates;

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
        // Draws again while the product equals the previous question's, so that a new question
        // asks for something else; MostDraws bounds the loop.
        for (int draws = 0; draws < MostDraws && (draws == 0 || Answer == previous); draws++)
        {
            first = s_firstOperands[Random.Range(0, s_firstOperands.Length)];
            second = s_secondOperands[Random.Range(0, s_secondOperands.Length)];
            Answer = (first * second).ToString(CultureInfo.InvariantCulture);
        }
        // Swapping comes after Answer is fixed and cannot change it: 7 x 10 and 10 x 7 both give
        // "70".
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
        // Translates digit by digit: 10 looks up AGEGATE_DIGIT_1, then AGEGATE_DIGIT_0. If nothing
        // comes back, the plain digits stand.
        string localized = string.Concat(plain.Select(digit => service.GetText("AGEGATE_DIGIT_" + digit)));
        return localized.Length > 0 ? localized : plain;
    }
}
