namespace Corvel.WebViews;

/// <summary>The way to a page outside the game. When nothing opens it, the game says so.</summary>
public static class Browser
{
    public static void Open(string? address) => Web.Open(address, () => NativeWebViewManager.NativeWebViewShowView(GamePages.Unopened));
}
