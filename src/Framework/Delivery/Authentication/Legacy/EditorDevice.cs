namespace Corvel.Authentication.Legacy;

/// <summary>Its developer decides.</summary>
public sealed class EditorDevice : IDevice
{
    public static class Keys
    {
        static readonly string s_root = nameof(EditorDevice);
        public static readonly string IsInternal = s_root + ".IsInternal";
    }

    public bool IsInternal
    {
        get => Preferences.GetInt(Keys.IsInternal) == 1;
        set => Preferences.Set(Keys.IsInternal, value ? 1 : 0);
    }
    public bool UseNetworkValidation => false;
    public string Name => Engine.Device.Name;

    public void Log(string message) => Zizorada.Log(nameof(EditorDevice), message);

    public override string ToString() => $"EditorDevice (Name=\"{Name}\", IsInternal={IsInternal})";
}
