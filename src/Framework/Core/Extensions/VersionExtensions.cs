/*
 * Derives new versions by stepping one component and resetting the lower ones, or by adding to
 * several at once. Version is immutable and reports an absent build or revision as -1, so Make
 * picks the constructor that leaves absent parts out.
 */
namespace Corvel.Extensions;

public static class VersionExtensions
{
    static void Check(Version self, int step)
    {
        ArgumentNullException.ThrowIfNull(self);
        ArgumentOutOfRangeException.ThrowIfNegative(step);
    }

    static Version Make(int major, int minor, int build, int revision) =>
        revision >= 0 ? new(major, minor, build, revision)
        : build >= 0 ? new(major, minor, build)
        : new(major, minor);

    /// <summary>
    /// Resets a present component to 0 but keeps an absent one absent: 1.2.3 goes to 2.0.0 in
    /// NextMajor, and 1.2 to 2.0.
    /// </summary>
    static int Zero(int component) => component < 0 ? -1 : 0;

    public static Version NextMajor(this Version self, int step = 1)
    {
        Check(self, step);
        return Make(self.Major + step, 0, Zero(self.Build), Zero(self.Revision));
    }

    public static Version NextMinor(this Version self, int step = 1)
    {
        Check(self, step);
        return Make(self.Major, self.Minor + step, Zero(self.Build), Zero(self.Revision));
    }

    public static Version NextBuild(this Version self, int step = 1)
    {
        Check(self, step);
        // An absent build counts as 0 first, so 1.2 becomes 1.2.1.
        return Make(self.Major, self.Minor, Math.Max(0, self.Build) + step, Zero(self.Revision));
    }

    public static Version NextRevision(this Version self, int step = 1)
    {
        Check(self, step);
        // A revision can't exist without a build, so 1.2 becomes 1.2.0.1.
        return new(self.Major, self.Minor, Math.Max(0, self.Build), Math.Max(0, self.Revision) + step);
    }

    public static Version WithStep(this Version self, int major = 0, int minor = 0, int build = 0, int revision = 0)
    {
        ArgumentNullException.ThrowIfNull(self);
        ArgumentOutOfRangeException.ThrowIfNegative(major);
        ArgumentOutOfRangeException.ThrowIfNegative(minor);
        // Lower parts are not reset here: 1.2.3 with major 1 gives 2.2.3.
        return Make(self.Major + major, self.Minor + minor, self.Build + build, self.Revision + revision);
    }
}
