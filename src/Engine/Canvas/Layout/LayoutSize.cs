namespace Corvel.Engine;

/// <summary>Sizes that stand in place of what the graphics ask for; -1 leaves it to them.</summary>
public class LayoutSize : Component, ISized
{
    public Vector2 Smallest = new(-1, -1);
    public Vector2 Preferred = new(-1, -1);
    public Vector2 Flexible = new(-1, -1);

    /// <summary>When set, layout groups ignore the object.</summary>
    public bool IsIgnored;

    float ISized.Smallest(int axis) => axis == 0 ? Smallest.X : Smallest.Y;

    float ISized.Preferred(int axis) => axis == 0 ? Preferred.X : Preferred.Y;

    float ISized.Flexible(int axis) => axis == 0 ? Flexible.X : Flexible.Y;
}
