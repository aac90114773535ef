/*
 * Hooks itself onto the player loop when constructed, and that event keeps a reference to the
 * timer until Dispose unhooks it.
 */
namespace Corvel.Timing;

/// <summary>Ticks itself every frame until it is disposed.</summary>
public class AutoTimer : BaseTimer
{
    public AutoTimer(float startTime = 0, bool useUnscaledTime = false)
        : base(startTime, useUnscaledTime) => TimingPlayerLoop.Updated += UpdateTime;

    public AutoTimer(object? owner, float startTime)
        : this(startTime) { }

    protected override void Dispose(bool disposing)
    {
        base.Dispose(disposing);
        TimingPlayerLoop.Updated -= UpdateTime;
    }
}
