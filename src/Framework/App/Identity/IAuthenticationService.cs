namespace Corvel.Authentication;

/// <summary>Tells whether this is one of the makers' own devices.</summary>
public interface IAuthenticationService
{
    event Action<IAuthenticationService>? Updated;
    bool IsAuthenticated { get; }
    void Refresh();
}
