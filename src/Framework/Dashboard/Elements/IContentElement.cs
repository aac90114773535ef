namespace Corvel.Debugging.Dashboard.ContentElements;

/// <summary>A part of a tab's page.</summary>
public interface IContentElement
{
    string PrefabUri { get; }
    void LoadElement(Transform parent);
    void UnloadElement();
}

public static class ContentElementExtensions
{
    /// <summary>Adds it to the page and to the list.</summary>
    public static void Load(this List<IContentElement> elements, IContentElement element, Transform parent)
    {
        element.LoadElement(parent);
        elements.Add(element);
    }

    public static void Unload(this List<IContentElement> elements)
    {
        foreach (var element in elements)
            element.UnloadElement();
        elements.Clear();
    }
}
