namespace Corvel.Authentication.Legacy;

/// <summary>Known by its name.</summary>
public sealed class iOSDevice : IDevice
{
    public bool IsInternal
    {
        get => Name.Contains(AndroidDevice.Maker, StringComparison.OrdinalIgnoreCase);
        set => throw new InvalidOperationException();
    }
    public bool UseNetworkValidation => false;
    public string Name => Engine.Device.Name;

    public void Log(string message) => Zizorada.LogNative(nameof(iOSDevice), message);

    public override string ToString() => $"iOSDevice (Name=\"{Name}\", IsInternal={IsInternal})";
}
