namespace Corvel.Hardware.Devices;

public interface IStylus : IHardwareDevice
{
    float AltitudeAngle { get; }
    float AzimuthAngle { get; }
    Vector2 Position { get; }
    float Pressure { get; }
    Vector2 Tilt { get; }
}

/// <summary>The pen, as the engine saw it at the start of the frame.</summary>
public sealed class GenericStylus : IStylus
{
    const float HalfPI = MathF.PI / 2;
    const float TwoPI = MathF.PI * 2;
    static Stylus s_state;

    /// <summary>There is one pen, however many ask for it: what one takes of it would be missing to the others.</summary>
    public GenericStylus()
    {
        PlayerLoopHooks.RemoveSubsystem<FrameLoop.PreUpdate>(typeof(GenericStylus));
        PlayerLoopHooks.AddSubsystem<FrameLoop.PreUpdate>(typeof(GenericStylus), () => s_state = Inputs.TakeStylus());
    }

    public float AltitudeAngle => s_state.Tilt == 0 ? 0 : HalfPI - MathF.Min(HalfPI, s_state.Tilt);
    public float AzimuthAngle => s_state.Orientation == 0 ? 0 : ((s_state.Orientation + 3 * HalfPI) % TwoPI + TwoPI) % TwoPI;
    public Vector2 Position => s_state.Position;
    public float Pressure => s_state.Pressure;
    public Vector2 Tilt => ToUnitCirclePoint(AltitudeAngle, AzimuthAngle);

    /// <summary>An upright pen points to the centre, a flat one to the edge.</summary>
    public static Vector2 ToUnitCirclePoint(float altitude, float azimuth)
    {
        if (altitude is < 0 or > HalfPI)
            throw new ArgumentOutOfRangeException(nameof(altitude));
        if (azimuth is < 0 or > TwoPI)
            throw new ArgumentOutOfRangeException(nameof(azimuth));
        if (altitude == 0 && azimuth == 0)
            return Vector2.Zero;
        float t = Numbers.Clamp01((HalfPI - altitude) / HalfPI);
        return new Vector2(MathF.Cos(azimuth) * t, -MathF.Sin(azimuth) * t);
    }

    public override string ToString() =>
        string.Create(
            System.Globalization.CultureInfo.InvariantCulture,
            $"{nameof(GenericStylus)} (AltitudeAngle={AltitudeAngle}, AzimuthAngle={AzimuthAngle}, Position={Position}, Pressure={Pressure}, Tilt={Tilt})"
        );
}
