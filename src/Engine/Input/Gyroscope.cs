namespace Corvel.Engine;

/// <summary>What a gyroscope last reported. Rates are radians a second, accelerations units of gravity.</summary>
public sealed class Gyroscope
{
    public Quaternion Attitude { get; set; } = Quaternion.Identity;
    public bool IsEnabled { get; set; }
    public Vector3 Gravity { get; set; }
    public Vector3 RotationRate { get; set; }
    public Vector3 RotationRateUnbiased { get; set; }

    /// <summary>Seconds between two reports.</summary>
    public float UpdateInterval { get; set; }
    public Vector3 UserAcceleration { get; set; }
}
