/*
 * Holds one authored liquid shape and copies it onto a container through the receiver interface:
 * sprite, two edges, then place and scale. A receiver may lack each of these, and what is null is
 * skipped.
 */
namespace Corvel.QZB.ContainerData;

/// <summary>A container whose liquid can take another shape.</summary>
public interface ILiquidDataReceiver
{
    CorvelSprite? LiquidSprite { get; }
    FlatEdge? LiquidFacingPath { get; }
    FlatEdge? LiquidRefPath { get; }
    DynamicMixture? LiquidMixture { get; }
}

/// <summary>The liquid of one kind of glass or mould.</summary>
[Authored]
public class LiquidData
{
    [Authored]
    string _spriteName = "";

    [Authored]
    List<Vector2> _facingPath = [];

    [Authored]
    List<Vector2> _refPath = [];

    [Authored]
    Vector2 _position;

    [Authored]
    Vector2 _scale = Vector2.One;

    /// <summary>
    /// The points are copied into new lists, so a receiver cannot alter the authored paths. The
    /// mixture refreshes last, when both edges already have their new points.
    /// </summary>
    public virtual void ApplyTo(ILiquidDataReceiver receiver)
    {
        receiver.LiquidSprite?.SwitchSprite(_spriteName);
        receiver.LiquidFacingPath?.Points = [.. _facingPath];
        receiver.LiquidRefPath?.Points = [.. _refPath];
        receiver.LiquidMixture?.RefreshPaths();
        if (receiver.LiquidSprite is not { } sprite)
            return;
        (sprite.Transform.LocalPosition, sprite.Transform.LocalScale) = (
            new Vector3(_position.X, _position.Y, sprite.Transform.LocalPosition.Z),
            new Vector3(_scale.X, _scale.Y, 1)
        );
    }
}
