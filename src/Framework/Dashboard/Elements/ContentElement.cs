namespace Corvel.Debugging.Dashboard.ContentElements;

/// <summary>An element from a template. What is set before the template has come is shown when it comes.</summary>
public abstract class ContentElement : IContentElement
{
    protected const string Folder = "com.corvel.debugging.dashboard/ContentElements/";

    AssetHandle? _handle;

    public abstract string PrefabUri { get; }

    public virtual void LoadElement(Transform parent) => _handle = Template.Copy(PrefabUri, parent, OnContentInstantiated);

    public virtual void UnloadElement() => _handle?.Release();

    protected virtual void OnContentInstantiated(SceneObject instance) { }

    /// <summary>The widget that the element is about; without one it goes again.</summary>
    protected T? Find<T>(SceneObject instance)
        where T : class
    {
        var widget = instance.GetInChildren<T>(true);
        if (widget is null)
            UnloadElement();
        return widget;
    }
}
