/*
 * Copies the page's template under the given parent and keeps the copy in Content once it arrives.
 * Overrides of OnContentInstantiated call the base first, which sets Content.
 */
namespace Corvel.Debugging.Dashboard;

/// <summary>A tab whose page is a template.</summary>
public abstract class ContentTab : SerializableTab
{
    AssetHandle? _handle;
    Transform? _parent;

    protected SceneObject? Content { get; set; }
    protected abstract string ContentPrefabUri { get; }

    public override void LoadElements(Transform parent)
    {
        _parent = parent;
        _handle = Template.Copy(ContentPrefabUri, _parent, OnContentInstantiated);
    }

    public override void UnloadElements()
    {
        // Released before arrival, the copy never reaches OnContentInstantiated.
        _handle?.Release();
        Content = null;
    }

    protected virtual void OnContentInstantiated(SceneObject content) => ContentInstantiated(content);

    protected virtual void ContentInstantiated(SceneObject content) => Content = content;
}
