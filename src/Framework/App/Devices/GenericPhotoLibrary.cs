/*
 * Satisfies code that expects a photo library where there is none: opening does nothing and
 * handlers are not kept.
 */
namespace Corvel.Hardware.Devices;

public interface IPhotoLibrary : IHardwareDevice
{
    event Action<Texture>? ImageSelected;
    void OpenDeviceLibrary();
    void SetPhotoGalleryImageMaxQuality(PhotoGalleryImageQuality quality);
    Texture GetLastSelectedPhotoFromLibrary();
}

/// <summary>No picture picker here: the event stays for those who listen.</summary>
public sealed class GenericPhotoLibrary : IPhotoLibrary
{
    public event Action<Texture>? ImageSelected
    {
        add { }
        remove { }
    }

    public void OpenDeviceLibrary() { }

    public void SetPhotoGalleryImageMaxQuality(PhotoGalleryImageQuality quality) { }

    /// <summary>
    /// Returns a new 1 by 1 texture at each call, so callers get no null.
    /// </summary>
    public Texture GetLastSelectedPhotoFromLibrary() => new(1, 1);
}
