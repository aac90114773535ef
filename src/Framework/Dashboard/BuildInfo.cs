namespace Corvel.Debugging.Dashboard;

public static class BuildInfo
{
    public static bool IsDevelopmentBuild => App.IsDevelopmentBuild;
}
