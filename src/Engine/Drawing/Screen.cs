namespace Corvel.Engine;

/// <summary>Draws the window's picture.</summary>
static class Screen
{
    public static bool IsWanted;
    public static void Draw() { }
}
