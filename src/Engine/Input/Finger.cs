namespace Corvel.Engine;

public enum FingerPhase
{
    Began,
    Moved,
    Stationary,
    Ended,
    Canceled,
}

/// <summary>One finger in one frame, in screen points.</summary>
public struct Finger
{
    /// <summary>A small number, the same while the finger is down. The mouse is 0.</summary>
    public int Id;
    public FingerPhase Phase;
    public Vector2 Position;

    /// <summary>Differs from the position only for the finger that the mouse wheel makes: that one lies outside the picture.</summary>
    public Vector2 RawPosition;
    public Vector2 Movement;

    /// <summary>Seconds since its last report; always above 0.</summary>
    public float Seconds;
    public int TapCount;
}
