using Corvel.Debugging.Dashboard.ContentElements;

namespace Corvel.Debugging.Dashboard;

/// <summary>A tab that is built of elements, without a template of its own.</summary>
public interface IAutoLayoutContent
{
    IReadOnlyList<IContentElement> Elements { get; }
}
