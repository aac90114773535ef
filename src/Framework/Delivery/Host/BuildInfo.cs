/*
 * Passes on the application's development-build flag, read anew at each access.
 */
namespace Corvel.Downloads;

public static class BuildInfo
{
    public static bool IsDevelopmentBuild => App.IsDevelopmentBuild;
}
