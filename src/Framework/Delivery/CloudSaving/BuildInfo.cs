namespace Corvel.Saving.Cloud;

public static class BuildInfo
{
    public static bool IsDevelopmentBuild => App.IsDevelopmentBuild;
}
