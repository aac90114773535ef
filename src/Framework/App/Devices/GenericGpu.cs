/*
 * Describes the graphics device. Both IDs come from Device, the names, memory and shader level
 * from the facts of the current graphics device, and two capabilities are fixed.
 */
namespace Corvel.Hardware.Devices;

public interface IGpu : IHardwareDevice
{
    int ID { get; }
    bool IsMultiThreaded { get; }

    /// <summary>In MB; 0 when the driver does not tell.</summary>
    int MemorySize { get; }
    string Name { get; }
    int ShaderLevel { get; }
    string Type { get; }
    bool UvStartsAtTop { get; }
    string Vendor { get; }
    int VendorID { get; }
    string Version { get; }
}

public sealed class GenericGpu : IGpu
{
    /// <summary>
    /// Not cached, so the facts follow a change of graphics device.
    /// </summary>
    static GraphicsFacts Facts => Graphics.Device.Facts;
    public int ID => Device.GraphicsId;
    public bool IsMultiThreaded => false;
    public int MemorySize => Facts.Memory;
    public string Name => Facts.Name;
    public int ShaderLevel => Facts.ShaderLevel;
    public string Type => Facts.Type;
    /// <summary>
    /// A fixed answer, like IsMultiThreaded.
    /// </summary>
    public bool UvStartsAtTop => false;
    public string Vendor => Facts.Vendor;
    public int VendorID => Device.GraphicsVendorId;
    public string Version => Facts.Version;
}
