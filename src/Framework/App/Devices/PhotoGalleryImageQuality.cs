/*
 * Lists four quality steps, numbered 0 to 3 by their position.
 */
namespace Corvel.Hardware;

public enum PhotoGalleryImageQuality
{
    OneK,
    TwoK,
    ThreeK,
    FourK,
}
