/*
 * Names the permissions and their states.
 */
namespace Corvel.Permissions;

public enum PermissionMediaType
{
    Camera,
    Mic,
    Contacts,
    Location,
    Phone,
    Sensors,
    Sms,
    Storage,
    Photo,
}

public enum PermissionStatusType
{
    /// <summary>
    /// Starting at -1 makes Unknown 0. Permissions saves these numbers, so the order must stay.
    /// </summary>
    Unrestricted = -1,
    Unknown,
    Granted,
    Denied,
    Restricted,
}

public sealed class Permission(string id)
{
    public string ID { get; } = id ?? throw new ArgumentNullException(nameof(id));
}
