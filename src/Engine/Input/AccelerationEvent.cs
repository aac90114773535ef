namespace Corvel.Engine;

/// <summary>One measurement, in units of gravity, and the seconds since the one before.</summary>
public readonly record struct AccelerationEvent(Vector3 Acceleration, float Seconds);
