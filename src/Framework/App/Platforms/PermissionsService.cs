/*
 * Answers whether camera and microphone may be used and asks for them where they may not. Both
 * ways first turn the permission's ID into a media type; an ID that is neither camera nor
 * microphone is not allowed, and a request for it is dropped. The callback of a request raises
 * `Updated` with the permission but without the answer, which listeners read through `IsAllowed`.
 */
namespace Corvel.Permissions;

public interface IPermissionsService
{
    event Action<Permission>? Updated;
    Permission Camera { get; }
    Permission Microphone { get; }
    bool IsAllowed(Permission permission);
    void Request(Permission permission);
}

public sealed class PermissionsService : IPermissionsService
{
    public event Action<Permission>? Updated;
    public Permission Camera { get; } = new("Permission.Camera");
    public Permission Microphone { get; } = new("Permission.Microphone");

    PermissionMediaType? TypeOf(Permission permission)
    {
        ArgumentNullException.ThrowIfNull(permission);
        return permission.ID == Camera.ID ? PermissionMediaType.Camera
            : permission.ID == Microphone.ID ? PermissionMediaType.Mic
            : null;
    }

    public bool IsAllowed(Permission permission) =>
        TypeOf(permission) is { } type && Permissions.GetDeviceStatus(type) == PermissionStatusType.Granted;

    public void Request(Permission permission)
    {
        // A permission that is already granted ends here without `Updated`, so a caller must not
        // wait for the event in that case.
        if (TypeOf(permission) is not { } type || IsAllowed(permission))
            return;
        Permissions.Instance.RequestPermission(type, type == PermissionMediaType.Camera ? AnswerCamera : AnswerMicrophone);
    }

    void AnswerCamera() => Updated?.Invoke(Camera);

    void AnswerMicrophone() => Updated?.Invoke(Microphone);
}
