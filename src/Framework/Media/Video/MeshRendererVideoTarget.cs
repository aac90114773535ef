namespace Corvel.Video;

public sealed class MeshRendererVideoTarget : RendererVideoTarget
{
    Transform? Screen => Renderer.Live?.Transform;

    public override Vector2 GetTargetSize() => Screen is { } screen ? new Vector2(screen.LocalScale.X, screen.LocalScale.Y) : default;

    public override void SetScaledSize(Vector2 size)
    {
        if (Screen is { } screen)
            screen.LocalScale = new Vector3(size.X, size.Y, screen.LocalScale.Z);
    }
}
