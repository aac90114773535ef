/*
 * Answers permission requests with the device status, which is Granted here, and keeps a second
 * status per permission in the save data. The two are independent: granting does not write the
 * saved one. A request with an Action is stored in a field and then travels as a message to this
 * component's own object, where TriggerPermissionCallback runs it.
 */
using Corvel.Saving;

namespace Corvel.Permissions;

/// <summary>What the game may use. A desktop grants everything; a question is answered in the next frame, as a system dialog would.</summary>
public sealed class Permissions : SingletonComponent<Permissions>
{
    const string CorvelStatusSaveKeySuffix = "_CORVEL_PERMISSION_STATUS";
    Action? _permissionCallback;

    /// <summary>Where a system's own question and its confirm button appear.</summary>
    public static Box NativePopupBounds { get; } = new(new Vector3(0.55f, 0.2f, 0), new Vector3(269.99f, 126.3f, 1));
    public static Box NativeOkButtonBounds { get; } = new(new Vector3(68.2f, -40.4f, 0), new Vector3(135.4f, 44.6f, 1));

    public static PermissionStatusType GetDeviceStatus(PermissionMediaType mediaType) => PermissionStatusType.Granted;

    public static bool AreRequiredPermissionsGranted() => true;

    public static void GoToPrivacySettings() { }

    /// <summary>
    /// Reports the status by name, here "Granted", to the named function of the named object.
    /// </summary>
    public static void RequestPermission(PermissionMediaType mediaType, string gameObjectName, string callbackFunctionName) =>
        Messages.Send(gameObjectName, callbackFunctionName, GetDeviceStatus(mediaType).ToString());

    public void RequestPermission(PermissionMediaType mediaType, Action permissionCallback)
    {
        // Stored before the message is sent, so that the answer finds it.
        Once.Add(ref _permissionCallback, permissionCallback);
        RequestPermission(mediaType, Owner.Name, nameof(TriggerPermissionCallback));
    }

    /// <summary>
    /// Reached by its name through the message; the status text is not used.
    /// </summary>
    [Callable]
    public void TriggerPermissionCallback(string status) => _permissionCallback?.Invoke();

    /// <summary>
    /// Nothing saved gives 0, which is Unknown. The enum member's name is part of the key, as in
    /// "Camera_CORVEL_PERMISSION_STATUS", so renaming a member loses its saved status.
    /// </summary>
    public static PermissionStatusType GetCorvelStatus(PermissionMediaType mediaType) =>
        (PermissionStatusType)SaveManager.Instance.Load(mediaType + CorvelStatusSaveKeySuffix, 0);

    public static void SetCorvelStatus(PermissionMediaType mediaType, PermissionStatusType statusType) =>
        SaveManager.Instance.Save(mediaType + CorvelStatusSaveKeySuffix, (int)statusType);
}
