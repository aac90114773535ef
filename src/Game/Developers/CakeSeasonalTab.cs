/*
 * Fills a dashboard tab with a note and then one button for each season, in the order of the
 * array. LoadElements and UnloadElements both let the base class go first, and _elements holds
 * what was loaded, so that it can be unloaded again.
 */
using Corvel.Debugging.Dashboard.ContentElements;

namespace Corvel.Debugging.Dashboard;

/// <summary>Chooses which cake the cafeteria's card offers. It always has a button, the first one.</summary>
public sealed class CakeSeasonalTab : ContentTab, IContent, IScrollableContent, IAutoLayoutContent
{
    const string Note =
        "Note: These buttons only work if you are currently in the main menu when pressing them. Pressing them in other places will do nothing.";
    /// <summary>
    /// Each name is the button's label and also the ending of the name that the card receives, so a
    /// new one must be known to the card.
    /// </summary>
    static readonly string[] s_seasons = ["Default", "Christmas", "Easter", "Halloween", "Valentine"];

    readonly List<IContentElement> _elements = [];

    public override string ContentName => "Cake Seasonal Tab";
    public override bool DisplayInDashboard => false;
    /// <summary>
    /// Hides the base property and does not override it, so code that holds a ContentTab reaches
    /// the other one.
    /// </summary>
    public new int TabIndex { get; set; }
    public ScrollContentType ScrollContentType => ScrollContentType.VerticalLayoutGroup;
    public IReadOnlyList<IContentElement> Elements => _elements;
    protected override string ContentPrefabUri => "ed8e71e4ad2a4db2868ee94eae0dd2b8";

    public override void Load() { }

    public override void Save() { }

    public override void LoadElements(Transform parent)
    {
        base.LoadElements(parent);
        _elements.Load(new TextContentElement { Text = Note }, parent);
        foreach (string season in s_seasons)
            _elements.Load(new CakeSeasonalButtonContentElement { Text = season }, parent);
    }

    public override void UnloadElements()
    {
        base.UnloadElements();
        _elements.Unload();
    }
}
