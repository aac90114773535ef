namespace Corvel.Authentication.Legacy.Services;

public interface IAuthenticationService
{
    event Action<IAuthenticationService>? Updated;
    bool IsAuthenticated { get; }
    void Refresh();
}
