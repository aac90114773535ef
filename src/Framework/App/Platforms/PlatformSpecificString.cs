/*
 * Closes `PlatformSpecific` over strings, adding nothing but the two constructors.
 */
namespace Corvel.Initialization;

public sealed class PlatformSpecificString : PlatformSpecific<string>
{
    public PlatformSpecificString() { }

    public PlatformSpecificString(string value)
        : base(value) { }
}
