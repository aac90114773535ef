namespace Corvel.QZB;

/// <summary>Whoever holds something needs no hint. All hints wait, and begin to count anew when it is let go.</summary>
static class Hand
{
    public static bool IsBusy => Corvel.Engine.Inputs.FingerCount > 0;
}
