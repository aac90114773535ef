/*
 * Fits a film onto a mesh by writing its transform's local scale, and remembers the scale found
 * before that as the room.
 */
namespace Corvel.Video;

public sealed class MeshRendererVideoTarget : RendererVideoTarget
{
    Vector2 _room;
    Vector2 _fitted;

    Transform? Screen => Renderer.Live?.Transform;

    /// <summary>The next film has the same room, whatever shape this one has.</summary>
    public override Vector2 GetTargetSize()
    {
        if (Screen is not { } screen)
            return default;
        var size = (Vector2)screen.LocalScale;
        // Reading back our own fitted scale returns the remembered room: room 4 by 4, fitted 4 by
        // 2, gives 4 by 4. Any other scale becomes the new room.
        return size == _fitted ? _room : _room = size;
    }

    public override void SetScaledSize(Vector2 size)
    {
        if (Screen is not { } screen)
            return;
        screen.LocalScale = new Vector3(size.X, size.Y, screen.LocalScale.Z);
        _fitted = size;
    }
}
