/*
 * Choices for where steps come from; the default is Bundle.
 */
namespace Corvel.Downloads.Settings;

public enum StepsLocation
{
    Bundle,
    Ask,
}
