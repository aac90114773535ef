/*
 * Fits the parts of a milkshake to one glass. When the component starts, it looks for the
 * Milkshake among its parents and hands it to each data object, which moves and scales its own
 * part through GlassPartData.Place. Without such a parent nothing is applied, and a part the
 * milkshake lacks is skipped.
 */
using Corvel.QZB.ContainerData;

namespace Corvel.QZB.Desserts.Milkshake;

/// <summary>Tells the milkshake how its glass is shaped.</summary>
public class GlassDataSetter : Component
{
    [Authored]
    LiquidData _liquid = new();

    [Authored]
    RimData _rim = new();

    [Authored]
    SyrupDrizzleData _syrup = new();

    [Authored]
    ToppingsData _toppings = new();

    protected override void OnStart()
    {
        if (GetInParents<Milkshake>() is not { } milkshake)
            return;
        _liquid.ApplyTo(milkshake);
        _rim.ApplyTo(milkshake);
        _syrup.ApplyTo(milkshake);
        _toppings.ApplyTo(milkshake);
    }
}

/// <summary>Where a part of the dish sits on this glass.</summary>
[Authored]
public abstract class GlassPartData
{
    [Authored]
    Vector2 _position;

    [Authored]
    Vector2 _scale = Vector2.One;

    /// <summary>
    /// The depth of the part is kept, since the authored position has only X and Y; the Z scale
    /// becomes 1.
    /// </summary>
    protected void Place(Transform part) =>
        (part.LocalPosition, part.LocalScale) = (
            new Vector3(_position.X, _position.Y, part.LocalPosition.Z),
            new Vector3(_scale.X, _scale.Y, 1)
        );
}

public class RimData : GlassPartData
{
    public void ApplyTo(Milkshake milkshake)
    {
        if (milkshake.RimContainer is { } rim)
            Place(rim);
    }
}

public class ToppingsData : GlassPartData
{
    [Authored]
    List<Vector2> _points = [];

    public void ApplyTo(Milkshake milkshake)
    {
        if (milkshake.Toppings is not { } area)
            return;
        Place(area.Transform);
        // Replaces path 0 with a fresh array, so the authored list itself is not handed over.
        area.SetPath(0, [.. _points]);
    }
}
