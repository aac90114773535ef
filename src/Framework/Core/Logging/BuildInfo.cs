/*
 * Asks `App` at each read, so no answer is stored here.
 */
namespace Corvel.Debugging;

public static class BuildInfo
{
    public static bool IsDevelopmentBuild => App.IsDevelopmentBuild;
}
