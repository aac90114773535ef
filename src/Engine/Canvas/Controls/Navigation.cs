namespace Corvel.Engine;

/// <summary>Where the arrow keys lead. Copy it, change it, write it back.</summary>
[Authored]
public struct Navigation
{
    public NavigationMode Mode;
    public bool Wraps;
    public WidgetControl? Up;
    public WidgetControl? Down;
    public WidgetControl? Left;
    public WidgetControl? Right;
}
