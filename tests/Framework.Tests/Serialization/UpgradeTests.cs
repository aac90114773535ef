/*
 * Checks when the serialization upgrades run and which version is remembered afterwards. The
 * upgrader is handed no list, yet it has to find the two concrete classes nested here, whose
 * static counters record the calls. Counters and App.Version outlive a single case, so the
 * constructor resets the former and Dispose restores the latter.
 */
using Corvel.Serialization;

namespace Corvel.Framework.Tests.Serialization;

public sealed class UpgradeTests : IDisposable
{
    readonly TestHost host = new();
    readonly string version = App.Version;

    public UpgradeTests() => Refusing.Runs = Willing.Runs = 0;

    public void Dispose()
    {
        App.Version = version;
        host.Dispose();
    }

    [Theory]
    [InlineData("", "1.2", true, "1.2")]
    [InlineData("1.1.9", "1.2", true, "1.2")]
    [InlineData("1.2", "1.2.0", true, "1.2.0")] // no third number is lower than any
    [InlineData("1.2", "1.2", false, "1.2")]
    [InlineData("1.3", "1.2", false, "1.2")]
    [InlineData("1.3", "no version", false, "")]
    public void Upgrades_run_once_after_the_version_has_grown(string installed, string app, bool run, string after)
    {
        const string key = "Corvel.Serialization.SerializationVersionInfo.InstallVersion";
        Preferences.Set(key, installed);
        App.Version = app;
        // True means that nothing was left undone, which includes having nothing to run. A refusal
        // gives false, but it neither keeps the other upgrade from running nor the new version
        // from being stored.
        Assert.Equal(!run, new SerializationUpgrader().TryUpgrade()); // one of the two refuses
        Assert.Equal((run ? 1 : 0, run ? 1 : 0), (Refusing.Runs, Willing.Runs));
        Assert.Equal(after, Preferences.GetText(key));
    }

    /// <summary>
    /// Implements the interface but cannot be created, so a search for upgrades has to pass over
    /// abstract classes.
    /// </summary>
    public abstract class Unfinished : ISerializationUpgrade
    {
        public abstract bool TryUpgrade();
    }

    public sealed class Refusing : Unfinished
    {
        public static int Runs;

        public override bool TryUpgrade()
        {
            Runs++;
            return false;
        }
    }

    public sealed class Willing : Unfinished
    {
        public static int Runs;

        public override bool TryUpgrade()
        {
            Runs++;
            return true;
        }
    }
}
