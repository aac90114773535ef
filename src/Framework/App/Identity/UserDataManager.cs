/*
 * Gives static access to one user data provider, so callers such as CorvelUserData and
 * LegacyDataConverter depend on neither its class nor SaveManager.
 */
namespace Corvel.UserData;

public static class UserDataManager
{
    static readonly IUserDataProvider _userDataProvider = new UserDataProvider();

    public static void SaveString(string key, string value) => _userDataProvider.SaveString(key, value);

    public static string LoadString(string key) => _userDataProvider.LoadString(key);

    public static void Remove(string key) => _userDataProvider.Remove(key);
}
