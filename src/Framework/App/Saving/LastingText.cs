namespace Corvel.Saving;

/// <summary>Texts of the device's store, which outlives the saved game.</summary>
public static class LastingText
{
    /// <summary>Empty when there is none. What earlier versions kept in the saved game moves over once.</summary>
    public static string Load(string key)
    {
        string text = DeviceStore.Get(key) ?? "";
        if (text.Length > 0)
            return text;
        text = SaveManager.Instance.Load(key, "") ?? "";
        if (text.Length > 0 && DeviceStore.Set(key, text))
            SaveManager.Instance.Remove(key);
        return text;
    }
}
