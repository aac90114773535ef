/*
 * The names matter: SampleView lower-cases them and appends "_bundle".
 */
namespace Corvel.AssetDelivery.Views;

public enum SampleViewBundleType
{
    Capsule,
    Cylinder,
    Sphere,
}
