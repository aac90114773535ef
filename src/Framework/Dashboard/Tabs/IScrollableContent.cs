namespace Corvel.Debugging.Dashboard;

/// <summary>A tab whose page is longer than the window.</summary>
public interface IScrollableContent
{
    ScrollContentType ScrollContentType { get; }
}

public enum ScrollContentType
{
    None,
    Simple,
    VerticalLayoutGroup,
}
