using Corvel.Cameras;
using Corvel.Permissions;

namespace Corvel.Flow.Prompts;

/// <summary>Explains the system's question for the camera, around the place where it appears.</summary>
public class PermissionsGuide : View
{
    [Authored]
    public SceneObject? Arrow;

    [Authored]
    public BoxShape? TopText;

    [Authored]
    public BoxShape? LeftText;

    [Authored]
    public BoxShape? RightText;

    [Authored]
    public BoxShape? BottomText;

    protected override void OnWake()
    {
        base.OnWake();
        if (CameraManager.Instance.GUICamera is { } gui)
        {
            Vector3 low = gui.ViewportToWorld(Vector3.Zero);
            Vector3 high = gui.ViewportToWorld(new Vector3(1, 1, 0));
            Vector3 c = Permissions.Permissions.NativePopupBounds.Center;
            Vector3 e = Permissions.Permissions.NativePopupBounds.Extents;
            Place(TopText, 0, (c.Y + e.Y + high.Y) / 2, high.X - low.X, high.Y - c.Y - e.Y);
            Place(LeftText, (c.X - e.X + low.X) / 2, 0, c.X - e.X - low.X, 2 * e.Y);
            Place(RightText, (c.X + e.X + high.X) / 2, 0, high.X - c.X - e.X, 2 * e.Y);
            Place(BottomText, 0, (c.Y - e.Y + low.Y) / 2, high.X - low.X, c.Y - e.Y - low.Y);
        }
        if (Arrow != null)
        {
            Vector3 b = Permissions.Permissions.NativeOkButtonBounds.Center;
            Vector3 h = Permissions.Permissions.NativeOkButtonBounds.Extents;
            Arrow.Transform.Position = new Vector3(b.X - h.X - 20, b.Y - h.Y - 40, Arrow.Transform.Position.Z);
            Arrow.Transform.Up = b - Arrow.Transform.Position;
        }
        if (FlowManager.IsInstanceNull)
            OnViewLoaded([]);
    }

    static void Place(BoxShape? text, float x, float y, float width, float height)
    {
        if (text == null)
            return;
        text.Transform.Position = new Vector3(x, y, text.Transform.Position.Z);
        text.Size = new Vector3(MathF.Abs(width), MathF.Abs(height), 1);
    }

    public override void OnViewLoaded(Dictionary<string, object?>? parameters)
    {
        base.OnViewLoaded(parameters);
        if (Permissions.Permissions.GetDeviceStatus(PermissionMediaType.Camera) != PermissionStatusType.Unknown)
            OnPermissionsComplete("");
        else
            Permissions.Permissions.RequestPermission(PermissionMediaType.Camera, Name, nameof(OnPermissionsComplete));
    }

    public virtual void RequestMicPermission() =>
        Permissions.Permissions.RequestPermission(PermissionMediaType.Mic, Name, nameof(OnPermissionsComplete));

    [Callable]
    public virtual void OnPermissionsComplete(string status) => FlowManager.Present?.TriggerAction("CLOSE");
}
