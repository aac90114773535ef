/*
 * Checks that a cache folder that cannot be created is reported without blaming a full disk. The
 * cache path lies below an ordinary file, so creating the directory fails whatever space is left,
 * and exactly one error may be logged.
 */
using Corvel.Configurations;
using Corvel.Debugging;

namespace Corvel.Framework.Tests.Services;

public sealed class ConfigurationCacheTests : IDisposable
{
    readonly TestHost host = new();

    public void Dispose() => host.Dispose();

    [Fact]
    public void A_disk_that_nobody_has_asked_is_not_called_full()
    {
        string file = Path.Combine(host.DataFolder, "file");
        File.WriteAllText(file, "");
        ConsoleLogger.SetEngineLogger(new ConsoleLogger([]));
        host.Expect("Could not create new directory.");
        DataServerClientCache.Create(file + "/cache");
        Assert.DoesNotContain("disk space", Assert.Single(host.Errors));
    }
}
