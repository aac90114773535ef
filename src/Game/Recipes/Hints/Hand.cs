namespace Corvel.QZB;

/// <summary>Whoever is at work needs no hint and no word. All of them wait, and begin to count anew when the hand is lifted.</summary>
static class Hand
{
    public static bool IsBusy => Corvel.Engine.Inputs.FingerCount > 0;
}
