/*
 * Carries the number that AgeGateKeypad reports for a key.
 */
using Corvel.UI;

namespace Corvel.AgeGates;

public class AgeGateKeypadButton : CUIButton
{
    public int ButtonNumber;
}
