namespace Corvel.Engine;

/// <summary>What a compass last reported. Headings are degrees clockwise from north.</summary>
public sealed class Compass
{
    public bool IsEnabled { get; set; }
    public float HeadingAccuracy { get; set; }
    public float MagneticHeading { get; set; }

    /// <summary>The magnetic field, in microteslas.</summary>
    public Vector3 RawVector { get; set; }

    /// <summary>Seconds since 1970 of the last report.</summary>
    public double Timestamp { get; set; }
    public float TrueHeading { get; set; }
}
