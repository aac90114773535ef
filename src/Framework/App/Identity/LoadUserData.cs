/*
 * Base for singletons that load saved data: Initialize calls LoadData, which a subclass overrides
 * and may call again itself.
 */
namespace Corvel.UserData;

public abstract class LoadUserData<T> : Singleton<T>
    where T : LoadUserData<T>, new()
{
    public override void Initialize() => LoadData();

    public virtual void LoadData() { }

    public static string LoadString(string key) => UserDataManager.LoadString(key);
}
