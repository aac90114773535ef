using Corvel.Permissions;
using Corvel.QZB;

namespace Corvel.Game.Tests.Interface;

public sealed class PermissionTests : IDisposable
{
    readonly TestHost host = new();

    public void Dispose() => host.Dispose();

    [Theory]
    [InlineData(PermissionStatusType.Granted, 1)]
    [InlineData(PermissionStatusType.Denied, 1)] // the doing itself says what is missing
    [InlineData(PermissionStatusType.Unknown, 0)] // a grown-up is asked first
    [InlineData(PermissionStatusType.Restricted, 0)]
    public void A_button_works_at_once_when_the_system_has_nothing_to_ask(PermissionStatusType status, int expected)
    {
        int done = 0;
        new PermissionsAgeGateBuilder(() => done++, null, PermissionMediaType.Photo).TryGetPermissions(status);
        Assert.Equal(expected, done);
    }
}
