namespace Corvel.UI;

public static class BuildInfo
{
    public static bool IsCorvelGames => false;
}
