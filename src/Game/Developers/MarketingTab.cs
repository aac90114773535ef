/*
 * Supplies a name and a content prefab to ContentTab, which does the rest.
 */
using Corvel.Debugging.Dashboard;

namespace Corvel.QZB.Debugging.Dashboard;

/// <summary>For clean footage.</summary>
public sealed class MarketingTab : ContentTab
{
    public override string ContentName => "Marketing";
    protected override string ContentPrefabUri => "0930fefddc5c7463ea68fe7800d7edf9";
}
