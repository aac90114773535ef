namespace Corvel.Debugging.Dashboard;

/// <summary>A tab of the developers' window. The class alone is enough: the window finds and creates it.</summary>
public interface IContent
{
    /// <summary>On its button, in the list, and in what a released game allows.</summary>
    string ContentName { get; }

    /// <summary>Offered in the list of all tabs.</summary>
    bool DisplayInDashboard { get; }

    /// <summary>Place of its button in the row; -1 without one.</summary>
    int TabIndex { get; set; }

    void Load();
    void LoadElements(Transform parent);
    void Save();
    void UnloadElements();
}
