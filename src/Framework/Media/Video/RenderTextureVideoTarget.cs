/*
 * Sends a film into a texture, and puts a new texture of the fitted size in its place when the
 * film is resized.
 */
namespace Corvel.Video;

public sealed class RenderTextureVideoTarget : VideoTarget
{
    [Authored]
    TargetTexture? _texture;

    public override FilmPicture RenderMode => FilmPicture.Texture;
    public TargetTexture? TargetTexture
    {
        get => _texture;
        set => SetTargetTexture(value);
    }

    public void SetTargetTexture(TargetTexture? texture)
    {
        _texture = texture;
        NotifyModified();
    }

    public override Vector2 GetTargetSize() => _texture == null ? default : new Vector2(_texture.Width, _texture.Height);

    public override void SetScaledSize(Vector2 size)
    {
        // Fractions are cut off, so a side of 0.9 counts as 0 and the present texture stays.
        if (_texture != null && (int)size.X > 0 && (int)size.Y > 0)
            _texture = new TargetTexture((int)size.X, (int)size.Y, _texture.HasDepth);
    }
}
