/*
 * Offers the steps that load, start and save the player's profile.
 */
namespace Corvel.CorvelNetwork;

public interface ICorvelNetworkService
{
    /// <summary>Comes before `Initialize`.</summary>
    void LoadProfile();
    void SaveUserData();
    void Initialize();
}
