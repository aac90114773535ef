/*
 * Reports the operating system version as a crash attribute, cut to major and minor: 10.0.19045
 * gives "10.0".
 */
using Corvel.Backtrace;

namespace Corvel.Hardware.Debugging.Backtrace;

public sealed class CorvelHardwareDynamicAttributeProvider : ICorvelDynamicAttributeProvider
{
    public IDictionary<string, string> GetAttributes() =>
        new Dictionary<string, string>
        {
            ["corvel.hardware.kernel_version"] = $"{Environment.OSVersion.Version.Major}.{Environment.OSVersion.Version.Minor}",
        };
}
