namespace Corvel.Engine;

public enum LightKind
{
    Spot,
    Directional,
    Point,
    Area,
}

/// <summary>Data only: nothing is lit.</summary>
public sealed class Light : Component
{
    public LightKind Kind = LightKind.Point;
    public Color Color = Color.White;
    public float Intensity = 1;
    public float Range = 10;
}
