using Corvel.Cameras;

namespace Corvel.UI.Components;

/// <summary>Pins an object to the same relative place of the screen, a camera's picture or the safe area.</summary>
public sealed class ScreenAnchor : Component
{
    public enum RemapMode
    {
        None,
        Screen,
        Viewport,
    }

    [Authored]
    string _cameraID = "GUICamera";

    [Authored]
    Vector2Int _referenceResolution = new(1024, 768);

    [Authored]
    RemapMode _horizontalMode = RemapMode.Viewport;

    [Authored]
    RemapMode _verticalMode = RemapMode.Viewport;

    [Authored]
    bool _isSafeAreaEnabled = true;

    Vector3 _initialLocalPosition;
    Transform? _transform;

    protected override void OnWake() => _transform = Transform;

    protected override void OnEnabled()
    {
        _initialLocalPosition = _transform!.LocalPosition;
        Place(); // one that comes in the middle of a frame is drawn before its own
    }

    protected override void OnDisabled() => _transform!.LocalPosition = _initialLocalPosition;

    protected override void OnFrame() => Place();

    void Place()
    {
        if (string.IsNullOrEmpty(_cameraID) || _transform is null)
            return;
        var laidOut = _transform.Parent is { } parent ? parent.ToWorld(_initialLocalPosition) : _initialLocalPosition;
        _transform.Position = Remap(_cameraID, _referenceResolution, _horizontalMode, _verticalMode, _isSafeAreaEnabled, laidOut);
    }

    public static Vector3 Remap(
        string cameraID,
        Vector2Int reference,
        RemapMode horizontal,
        RemapMode vertical,
        bool isSafeAreaEnabled,
        Vector3 p
    )
    {
        ArgumentNullException.ThrowIfNull(cameraID);
        if (CameraManager.Present?[cameraID] is not { } camera)
            return p;
        var input = new Area(-reference.X / 2f, -reference.Y / 2f, reference.X, reference.Y);
        var across = GetRect(camera, horizontal, isSafeAreaEnabled);
        if (horizontal == vertical)
            return across is { } both ? Remap(camera, input, both, p) : p;
        var result = p;
        if (across is { } x)
            result.X = Remap(camera, input, x, p).X;
        if (GetRect(camera, vertical, isSafeAreaEnabled) is { } y)
            result.Y = Remap(camera, input, y, p).Y;
        return result;
    }

    static Area? GetRect(Camera camera, RemapMode mode, bool isSafeAreaEnabled)
    {
        var rect = mode switch
        {
            RemapMode.Viewport => camera.PixelRect,
            RemapMode.Screen => new Area(0, 0, Window.Width, Window.Height),
            _ => default,
        };
        if (isSafeAreaEnabled && Window.SafeArea is { } safe && rect.Overlaps(safe))
            rect = Area.FromMinMax(
                MathF.Max(rect.MinX, safe.MinX),
                MathF.Max(rect.MinY, safe.MinY),
                MathF.Min(rect.MaxX, safe.MaxX),
                MathF.Min(rect.MaxY, safe.MaxY)
            );
        return rect == default ? null : rect;
    }

    static Vector3 Remap(Camera camera, Area input, Area output, Vector3 p)
    {
        float tx = input.Width == 0 ? 0 : Numbers.Clamp01((p.X - input.MinX) / input.Width);
        float ty = input.Height == 0 ? 0 : Numbers.Clamp01((p.Y - input.MinY) / input.Height);
        var there = camera.ScreenToWorld(new Vector3(output.MinX + output.Width * tx, output.MinY + output.Height * ty, p.Z));
        return new Vector3(there.X, there.Y, p.Z);
    }
}
