namespace Corvel.Flow.LoadingScreens;

/// <summary>The window's last picture, drawn over everything by a camera of its own.</summary>
public sealed class FrozenPicture
{
    readonly List<Camera> _stopped = [];
    SceneObject? _holder;
    TargetTexture? _texture;

    /// <summary>
    /// With a size, in a texture of that size, and the cameras go on under it. Without one it is as sharp as the window, and they stop.
    /// </summary>
    public void Freeze(SceneObject parent, Vector2Int? size)
    {
        Release();
        _texture = Window.LastPicture();
        if (size is { } pixels)
            _texture = Resized(_texture, pixels);
        else
            foreach (var camera in Camera.AllEnabled)
                if (camera.Target is null)
                    _stopped.Add(camera);
        foreach (var camera in _stopped)
            camera.Enabled = false;
        _holder = new SceneObject("FrozenPicture", parent);
        var own = _holder.Add<Camera>();
        (own.Depth, own.Clear, own.Mask) = (100, ClearMode.Nothing, new LayerMask(0));
        _holder.Add<Cameras.CameraRenderTextureRenderer>().SetRenderTexture(_texture);
    }

    static TargetTexture Resized(TargetTexture picture, Vector2Int size)
    {
        var resized = new TargetTexture(size.X, size.Y);
        resized.CopyFrom(picture);
        TargetTexture.Return(picture);
        return resized;
    }

    public void Release()
    {
        foreach (var camera in _stopped)
            camera.Live?.Enabled = true;
        _stopped.Clear();
        EngineObject.Destroy(_holder);
        EngineObject.Destroy(_texture);
        _holder = null;
        _texture = null;
    }
}
