/*
 * Exposes the development build flag of App to configuration code.
 */
namespace Corvel.Configurations;

public static class BuildInfo
{
    public static bool IsDevelopmentBuild => App.IsDevelopmentBuild;
}
