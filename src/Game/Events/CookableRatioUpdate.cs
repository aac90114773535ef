using Corvel.QZB.GameEvents;

namespace Corvel;

/// <summary>How far a grill or an oven has cooked what lies in it.</summary>
public class CookableRatioUpdate : BaseGameEvent
{
    public float Ratio { get; private set; }
    public bool IsCooked { get; private set; }
    public bool IsBurned { get; private set; }

    /// <summary>From this share on it is cooked.</summary>
    public float OkStateStartThreshold { get; private set; }

    public static void Send(float ratio, bool isCooked, bool isBurned, float okStateStartThreshold)
    {
        if (GameEventDispatcher.GetEvent<CookableRatioUpdate>() is not { } e)
            return;
        e.Ratio = ratio;
        e.IsCooked = isCooked;
        e.IsBurned = isBurned;
        e.OkStateStartThreshold = okStateStartThreshold;
        GameEventDispatcher.DispatchEvent(e);
    }
}
