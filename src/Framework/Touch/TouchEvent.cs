namespace Corvel.TouchInput;

/// <summary>What one finger did in this frame.</summary>
public record struct TouchEvent(int FingerId, Vector2 Position, Vector2 DeltaPosition, float DeltaTime, int TapCount, FingerPhase Phase);
