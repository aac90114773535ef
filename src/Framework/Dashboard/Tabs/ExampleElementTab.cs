/*
 * Builds its page from elements only, with no template to wait for: LoadElements fills the list at
 * once and UnloadElements empties the page again. Load and Save do nothing, so the tab index lasts
 * only as long as the instance.
 */
using Corvel.Debugging.Dashboard.ContentElements;

namespace Corvel.Debugging.Dashboard.Example;

/// <summary>To be copied: a tab of elements alone.</summary>
public sealed class ExampleElementTab : IContent, IScrollableContent, IAutoLayoutContent
{
    readonly List<IContentElement> _elements = [];

    public string ContentName => "Example Content Elements";
    public bool DisplayInDashboard => false;
    public int TabIndex { get; set; }
    public ScrollContentType ScrollContentType => ScrollContentType.VerticalLayoutGroup;
    public IReadOnlyList<IContentElement> Elements => _elements;

    public void Load() { }

    public void Save() { }

    public void LoadElements(Transform parent) => AddExamples(_elements, parent);

    public void UnloadElements() => _elements.Unload();

    /// <summary>
    /// Shared with ExampleContentTab. The caller owns the list and has to unload it.
    /// </summary>
    internal static void AddExamples(List<IContentElement> elements, Transform parent)
    {
        elements.Load(new InputContentElement { PlaceholderText = "This is an example of InputContentElement..." }, parent);
        elements.Load(new TextContentElement { Text = "This is an example of TextContentElement" }, parent);
        elements.Load(new ButtonContentElement { Text = "This is an example of ButtonContentElement" }, parent);
    }
}
