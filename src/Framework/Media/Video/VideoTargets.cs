/*
 * Gives a film a place to be drawn: a camera plane, a renderer's material or a texture. Resize in
 * the base class records the film's size and fit, asks the subclass for its room through
 * GetTargetSize, lets FilmPlayer.SizeOf work out the fitted size, and hands that to SetScaledSize.
 * Subclasses decide what is measured and what is changed, and name their way of drawing in
 * RenderMode.
 */
using Corvel.Cameras;

namespace Corvel.Video;

/// <summary>Where the picture of a film goes. It takes the film's shape with the first picture.</summary>
public abstract class VideoTarget : Component
{
    /// <summary>
    /// Add listeners with +=, because this is a plain delegate field and = would drop those already
    /// there.
    /// </summary>
    public Action<VideoTarget>? Modified;
    public FilmFit AspectRatio { get; private set; }
    public Vector2 Size { get; private set; }

    public abstract FilmPicture RenderMode { get; }
    public abstract Vector2 GetTargetSize();
    public abstract void SetScaledSize(Vector2 size);

    public void NotifyModified() => Modified?.Invoke(this);

    public virtual void Resize(Vector2 sourceSize, FilmFit aspectRatio = FilmFit.None)
    {
        AspectRatio = aspectRatio;
        Size = sourceSize;
        SetScaledSize(FilmPlayer.SizeOf(sourceSize, GetTargetSize(), aspectRatio));
    }
}

public sealed class CameraVideoTarget : VideoTarget
{
    public enum CameraPlane
    {
        /// <summary>
        /// Comes first and so has the value 0: a target whose plane was not set draws on the far
        /// plane.
        /// </summary>
        FarClip,
        NearClip,
    }

    [Authored]
    Camera? _camera;

    [Authored]
    float _cameraAlpha = 1;

    [Authored]
    CameraPlane _cameraPlane;

    public override FilmPicture RenderMode => _cameraPlane == CameraPlane.FarClip ? FilmPicture.FarPlane : FilmPicture.NearPlane;
    /// <summary>
    /// The camera manager's GUI camera goes before the authored one, which serves only while there
    /// is no manager.
    /// </summary>
    public Camera? TargetCamera => CameraManager.IsInstanceNull ? _camera : CameraManager.Instance.GUICamera;
    public float TargetCameraAlpha => _cameraAlpha;

    public override Vector2 GetTargetSize() =>
        _camera == null ? default : new Vector2(2 * _camera.OrthographicSize, _camera.OrthographicSize);

    public override void SetScaledSize(Vector2 size) => _camera.Live?.OrthographicSize = size.Y;
}

public abstract class RendererVideoTarget : VideoTarget
{
    public Renderer? Renderer;

    [Authored]
    string _propertyName = "_MainTex";

    public override FilmPicture RenderMode => FilmPicture.Material;
    public Renderer? TargetMaterialRenderer => GetRenderer();
    public string TargetMaterialProperty
    {
        get => _propertyName;
        set => _propertyName = value;
    }

    public Renderer? GetRenderer() => Renderer;
}

public sealed class MeshRendererVideoTarget : RendererVideoTarget
{
    /// <summary>
    /// Null without a renderer; the room is then zero and a new size is ignored.
    /// </summary>
    Transform? Screen => Renderer == null ? null : Renderer.Transform;

    public override Vector2 GetTargetSize() => Screen is { } screen ? new Vector2(screen.LocalScale.X, screen.LocalScale.Y) : default;

    public override void SetScaledSize(Vector2 size)
    {
        if (Screen is { } screen)
            screen.LocalScale = new Vector3(size.X, size.Y, screen.LocalScale.Z);
    }
}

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

    /// <summary>
    /// The property setter comes through here too, so listeners hear of a new texture either way.
    /// </summary>
    public void SetTargetTexture(TargetTexture? texture)
    {
        _texture = texture;
        NotifyModified();
    }

    public override Vector2 GetTargetSize() => _texture == null ? default : new Vector2(_texture.Width, _texture.Height);

    public override void SetScaledSize(Vector2 size)
    {
        // Sizes are cut to whole pixels: 640.9 by 360.2 makes a 640 by 360 texture. If either side
        // comes to 0, the present texture stays.
        if (_texture != null && (int)size.X > 0 && (int)size.Y > 0)
            _texture = new TargetTexture((int)size.X, (int)size.Y, _texture.HasDepth);
    }
}
