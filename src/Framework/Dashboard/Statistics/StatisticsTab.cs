/*
 * Stores the chosen counter ids as a JSON list beside a prewarm switch, and restores them on Load
 * when the switch is on. The page's layout gets a reference to this tab once it arrives.
 */
using System.Collections;
using Corvel.Json;
using Corvel.Saving;

namespace Corvel.Debugging.Dashboard.Statistics;

/// <summary>Chooses the counters that stay on the screen when the window closes, and, if wanted, come back at the next start.</summary>
public sealed class StatisticsTab : ContentTab
{
    public const string StatisticsTabSaveKey = "StatisticsSaveTabData";

    public override string ContentName => "Statistics";
    public bool IsEnabledOnLaunch { get; private set; }
    protected override string ContentPrefabUri => "548083623d8b746e8ad77ad6f0798bcf";

    public override void Load()
    {
        base.Load();
        IsEnabledOnLaunch = GetPrewarmState();
        // With the switch off, the counters watched at the moment stay as they are.
        if (IsEnabledOnLaunch)
            LoadLaunchValues();
    }

    public static void LoadLaunchValues()
    {
        string saved = SaveManager.Instance.Load(StatisticsTabSaveKey, "") ?? "";
        // A missing or unreadable save becomes an empty list, and entries that are no strings are
        // dropped; with an empty list UpdateProfilerList stops every counter.
        string[] ids = CorvelJson.JSONDecode(saved) is ArrayList list ? [.. list.OfType<string>()] : [];
        Statistics.UpdateProfilerList(ids);
        Statistics.SetupVisualOverlay();
    }

    public void SetLaunchValues(IReadOnlyCollection<string> ids)
    {
        string text = CorvelJson.JSONEncode(new ArrayList(ids.ToArray())) ?? "[]";
        UpdatePrewarmState(true);
        IsEnabledOnLaunch = true;
        SaveManager.Instance.Save(StatisticsTabSaveKey, text);
    }

    public void ClearLaunchValues()
    {
        // Clears the switch as well as the list, so the next Load does not restore an empty
        // choice.
        UpdatePrewarmState(false);
        IsEnabledOnLaunch = false;
        SaveManager.Instance.Remove(StatisticsTabSaveKey);
    }

    protected override void OnContentInstantiated(SceneObject content)
    {
        base.OnContentInstantiated(content);
        content.Get<StatisticsTabLayout>()?.SetStatisticsTabReference(this);
    }
}
