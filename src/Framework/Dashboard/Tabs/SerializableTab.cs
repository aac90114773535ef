/*
 * Stores a tab's place through SaveManager and its prewarm choice in Preferences. The place has a
 * key per tab and is written only when dirty; the prewarm choice is one comma-separated list of
 * names that all tabs share.
 */
using Corvel.Saving;

namespace Corvel.Debugging.Dashboard;

/// <summary>A tab that keeps its place in the row, and whether it works from the game's start on.</summary>
public abstract class SerializableTab : IContent
{
    public const string PrewarmSaveKey = "TabsToPrewarm";

    int _tabIndex = -1;
    bool _isDirty;

    public abstract string ContentName { get; }
    public virtual bool DisplayInDashboard => true;
    public string TabIndexSaveKey => "ZizoradaDashboard.Index." + ContentName;
    public int TabIndex
    {
        get => _tabIndex;
        set
        {
            _tabIndex = value;
            // Marked even when the value is the same; from here until a successful Save, Load
            // keeps this place.
            _isDirty = true;
        }
    }

    /// <summary>A place that is not saved yet is newer than the saved one.</summary>
    public virtual void Load()
    {
        if (!_isDirty && SaveManager.Present is { } saved)
            _tabIndex = saved.Load(TabIndexSaveKey, -1);
    }

    public abstract void LoadElements(Transform parent);

    public virtual void Save()
    {
        // Without a SaveManager the place stays dirty, so a later Save tries again.
        if (!_isDirty || SaveManager.Present is not { } saved)
            return;
        saved.Save(TabIndexSaveKey, _tabIndex);
        _isDirty = false;
    }

    public abstract void UnloadElements();

    static string[] PrewarmedNames => Preferences.GetText(PrewarmSaveKey).Split(',');

    /// <summary>
    /// Names are compared whole, so a ContentName must not contain a comma.
    /// </summary>
    public bool GetPrewarmState() => Preferences.Has(PrewarmSaveKey) && PrewarmedNames.Contains(ContentName);

    public void UpdatePrewarmState(bool isPrewarmed)
    {
        string all = Preferences.GetText(PrewarmSaveKey);
        // From "Home,Settings", turning Home off leaves "Settings"; turning it on again gives
        // "Settings,Home". A name already listed is not added twice.
        if (!isPrewarmed)
            all = string.Join(',', PrewarmedNames.Where(name => name.Length > 0 && name != ContentName));
        else if (!GetPrewarmState())
            all = all.Length == 0 ? ContentName : all + "," + ContentName;
        // An empty list is stored as no key at all, which GetPrewarmState checks first.
        if (all.Length == 0)
        {
            Preferences.Delete(PrewarmSaveKey);
            return;
        }
        Preferences.Set(PrewarmSaveKey, all);
        Preferences.Save();
    }
}
