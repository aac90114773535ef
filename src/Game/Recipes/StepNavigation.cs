namespace Corvel.QZB;

/// <summary>Where the child goes from a step: a flow parameter and its values.</summary>
public static class StepNavigation
{
    public const string Key = "STEP_NAVIGATION_KEY";
    public const string Next = "NEXT_STEP";
    public const string Previous = "PREVIOUS_STEP";
    public const string Quit = "QUIT_STEP";
}
