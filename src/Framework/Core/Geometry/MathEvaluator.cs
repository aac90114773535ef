/*
 * Evaluates arithmetic text in two passes: ConvertInfixToPostfix reorders it with an operator
 * stack, and EvaluatePostFix runs the result on a value stack. The passes meet in a string whose
 * tokens are parted by spaces, and the second relies on those spaces to tell a sign from a
 * subtraction. All working state is local to each call.
 */
using System.Globalization;
using System.Text;

namespace Corvel.Mathematics;

/// <summary>Sums, products, powers and parentheses as text. Every operator groups from the left.</summary>
public class MathEvaluator
{
    public float EvaluateEquation(string equation) => EvaluatePostFix(ConvertInfixToPostfix(equation));

    /// <summary>
    /// Turns 1+2*3 into 1 2 3 * +, with a space after each token.
    /// </summary>
    public string ConvertInfixToPostfix(string infix)
    {
        var output = new StringBuilder();
        var number = new StringBuilder();
        var operators = new Stack<char>();
        void EndNumber()
        {
            if (number.Length == 0)
                return;
            output.Append(number).Append(' ');
            number.Clear();
        }
        // A comma is taken as a decimal mark, so 1,5 reads as 1.5.
        foreach (char c in infix.Replace(',', '.'))
        {
            // Spaces don't end a number, so in 3 - 2 the minus still finds 3 pending and becomes
            // an operator.
            if (c == ' ')
                continue;
            // With no number pending a minus is a sign: 3*-2 gives 3 -2 *.
            if (char.IsAsciiDigit(c) || c == '.' || c == '-' && number.Length == 0)
            {
                number.Append(c);
                continue;
            }
            EndNumber();
            if (c == '(')
                operators.Push(c);
            else if (c == ')')
            {
                // TryPop also removes the opening parenthesis, which must not reach the output.
                while (operators.TryPop(out char top) && top != '(')
                    output.Append(top).Append(' ');
            }
            else if (IsValidOperator(c))
            {
                // Operators that bind at least as tightly go out first, so 8-3-2 becomes 8 3 - 2 -
                // and gives 3. An open parenthesis shields what lies below it.
                while (operators.TryPeek(out char top) && top != '(' && ComparePrecedence(top, c))
                    output.Append(operators.Pop()).Append(' ');
                operators.Push(c);
            }
        }
        EndNumber();
        while (operators.TryPop(out char left))
            output.Append(left).Append(' ');
        return output.ToString();
    }

    public float EvaluatePostFix(string postfix)
    {
        var values = new Stack<float>();
        var number = new StringBuilder();
        // Runs one step past the end and reads a space there, so a number that ends the text is
        // still pushed.
        for (int i = 0; i <= postfix.Length; i++)
        {
            char c = i < postfix.Length ? postfix[i] : ' ';
            // A minus directly followed by something other than a space is a sign; one followed by
            // a space is the operator.
            if (char.IsAsciiDigit(c) || c == '.' || c == '-' && number.Length == 0 && i + 1 < postfix.Length && postfix[i + 1] != ' ')
            {
                number.Append(c);
                continue;
            }
            if (number.Length > 0)
            {
                if (float.TryParse(number.ToString(), NumberStyles.Any, CultureInfo.InvariantCulture, out float value))
                    values.Push(value);
                else
                    Log.Error("Equation invalid: " + number + " is not a float!");
                number.Clear();
            }
            if (!IsValidOperator(c))
                continue;
            // The right operand was pushed last and so comes off first. Too few values make Pop
            // throw.
            float right = values.Pop();
            float left = values.Pop();
            values.Push(ApplyOperator(right, left, c));
        }
        return values.Peek();
    }

    /// <summary>
    /// True means top must be output before next is pushed. The last arm covers the power sign, so
    /// 2^3^2 is 64, while 2*3^2 keeps the product waiting and gives 18.
    /// </summary>
    public bool ComparePrecedence(char top, char next) =>
        top switch
        {
            '*' or '/' => next != '^',
            '+' or '-' => next is '+' or '-',
            _ => true,
        };

    /// <summary>
    /// The right operand comes first in the parameter list, the reverse of reading order.
    /// </summary>
    public float ApplyOperator(float operandNext, float operandPrevious, char op)
    {
        switch (op)
        {
            case '*':
                return operandPrevious * operandNext;
            case '+':
                return operandPrevious + operandNext;
            case '-':
                return operandPrevious - operandNext;
            case '^':
                return MathF.Pow(operandPrevious, operandNext);
            // A zero divisor skips this arm, and the next one logs an error and returns -1 instead
            // of an infinity.
            case '/' when operandNext != 0:
                return operandPrevious / operandNext;
            case '/':
                Log.Error("Divide by Zero!!! Common!");
                return -1;
            default:
                return -1;
        }
    }

    public bool IsValidOperator(char op) => op is '*' or '+' or '-' or '/' or '^';
}
