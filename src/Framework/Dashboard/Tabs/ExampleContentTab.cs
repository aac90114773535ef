/*
 * Combines a template page with elements created in code. The inherited LoadElements requests the
 * page; when it arrives, the layout component on it names the parent for the examples, and
 * unloading releases the page before the elements.
 */
using Corvel.Debugging.Dashboard.ContentElements;

namespace Corvel.Debugging.Dashboard.Example;

/// <summary>To be copied: a tab with a template for its page and elements in it.</summary>
public sealed class ExampleContentTab : ContentTab, IScrollableContent, IAutoLayoutContent
{
    readonly List<IContentElement> _elements = [];
    ExampleContentLayout? _layout;

    public override string ContentName => "Example Content";
    public override bool DisplayInDashboard => false;
    public ScrollContentType ScrollContentType => ScrollContentType.Simple;
    public IReadOnlyList<IContentElement> Elements => _elements;
    protected override string ContentPrefabUri => "39a22cef0a68e4bfd86986fccd8848cc";

    protected override void OnContentInstantiated(SceneObject content)
    {
        base.OnContentInstantiated(content);
        _layout = content.Get<ExampleContentLayout>();
        // Without the component or its parent rect, the page stays up with no elements.
        if (_layout is { ContentParent: { } parent })
            ExampleElementTab.AddExamples(_elements, parent);
    }

    public override void UnloadElements()
    {
        base.UnloadElements();
        _elements.Unload();
    }
}
