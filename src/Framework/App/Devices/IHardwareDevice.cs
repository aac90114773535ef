/*
 * Has no members: it gives cameras and displays a common type.
 */
namespace Corvel.Hardware.Devices;

public interface IHardwareDevice;
