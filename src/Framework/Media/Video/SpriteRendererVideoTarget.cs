namespace Corvel.Video;

/// <summary>Shows the film on a flat picture of a canvas, whose rectangle is its room. Before the first picture nothing is seen.</summary>
public sealed class SpriteRendererVideoTarget : RendererVideoTarget
{
    WidgetRect? _rectTransform;
    Vector2 _room;

    protected override void OnWake()
    {
        _rectTransform = Renderer.Live?.Transform as WidgetRect;
        SetScaledSize(default);
    }

    /// <summary>The window may get another shape while the film runs.</summary>
    protected override void OnFrame()
    {
        if (Size != default && GetTargetSize() != _room)
            Resize(Size, AspectRatio);
    }

    public override void Resize(Vector2 sourceSize, FilmFit aspectRatio = FilmFit.None)
    {
        _room = GetTargetSize();
        base.Resize(sourceSize, aspectRatio);
    }

    public override Vector2 GetTargetSize() => _rectTransform == null ? default : _rectTransform.Size;

    public override void SetScaledSize(Vector2 size) => _rectTransform.Live?.LocalScale = new Vector3(size.X, size.Y, 1);
}
