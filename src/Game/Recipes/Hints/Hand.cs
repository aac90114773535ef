namespace Corvel.QZB;

/// <summary>
/// The child's hand, and the only clock of all help. Whoever is at work needs no hint and no word; who rests gets them the later the more
/// they say.
/// </summary>
static class Hand
{
    static int s_frame;
    static float s_clock;
    static float s_lifted;
    static float s_begun;
    static bool s_isAwaited = true;

    public static bool IsBusy => Corvel.Engine.Inputs.FingerCount > 0;

    /// <summary>In seconds. It stands in a pause, and in frames in which nobody asks for it.</summary>
    public static float Clock
    {
        get
        {
            if (Time.FrameCount == s_frame)
                return s_clock;
            s_frame = Time.FrameCount;
            if (!PauseManager.Instance.IsPaused)
                s_clock += Time.Delta;
            if (IsBusy)
                s_lifted = s_clock;
            return s_clock;
        }
    }

    /// <summary>Since the last finger was lifted; 0 under a finger.</summary>
    public static float StillTime => Clock - s_lifted;

    /// <summary>The same, but at most since the step began.</summary>
    public static float RestTime => s_isAwaited ? Clock - MathF.Max(s_lifted, s_begun) : 0;

    public static void BeginStep() => (s_isAwaited, s_begun) = (true, Clock);

    /// <summary>Until the next one begins there is nothing to do.</summary>
    public static void EndStep() => s_isAwaited = false;
}
