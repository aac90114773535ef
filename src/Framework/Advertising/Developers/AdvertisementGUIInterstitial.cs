using static Corvel.Advertising.AdvertisementConsole;

namespace Corvel.Advertising.GUI;

[Flags]
public enum eAdsDebugState
{
    NONE = 0,
    SUCCESS = 1,
    REWARDED = 2,
    NOT_REWARDED = 4,
    FAIL = 8,
    PRELOAD_FAILED = 16,
    PRELOAD_SUCCESS = 32,
}

/// <summary>
/// Stands for a promotion while its service is being written: a developer says how it goes, and the service reads `CurrentState` when
/// the window closes. A released game has none.
/// </summary>
public class AdvertisementGUIInterstitial : GUIWindow
{
    static AdvertisementGUIInterstitial? s_instance;

    string? m_LocationName;
    string? m_AdType;
    string? m_AdId;

    public event Action<AdvertisementGUIInterstitial>? GUIInterstitialClicked;
    public event Action<AdvertisementGUIInterstitial>? GUIInterstitialClosed;

    public static bool IsInstanceNull => s_instance is not { IsDoomed: false };
    public string ServiceName { get; set; } = "";
    public eAdsDebugState CurrentState { get; set; } = eAdsDebugState.SUCCESS;

    /// <summary>There is one at a time.</summary>
    public static AdvertisementGUIInterstitial? CreateInstance(AdConfig.AdEntry entry) => s_instance = Open(s_instance, entry);

    protected static T? Open<T>(T? present, AdConfig.AdEntry entry)
        where T : AdvertisementGUIInterstitial
    {
        if (!App.IsDevelopmentBuild)
            return null;
        var window = present is { IsDoomed: false } ? present : new SceneObject(typeof(T).Name).Add<T>();
        (window.m_LocationName, window.m_AdType, window.m_AdId) = (entry.Location, entry.Type, entry.Id);
        return window;
    }

    public void ShowInterstitial(string location) => LogMessage(eLevel.INFO, $"{ServiceName} : Shown at {location}");

    /// <summary>The game that stood still for it goes on.</summary>
    public void CloseInterstitial(bool isClicked)
    {
        PauseManager.Instance.Resume();
        Destroy(Owner); // first: who hears of it may open the next one
        if (isClicked)
            InvokeGUIClicked();
        else
            GUIInterstitialClosed?.Invoke(this);
    }

    public void InvokeGUIClicked() => GUIInterstitialClicked?.Invoke(this);

    // ---- the window ----

    protected string Subject => $"{ServiceName} - {m_LocationName} - {m_AdType} - {m_AdId}";

    /// <summary>From the top down; what can be pressed does something.</summary>
    protected virtual (string Text, Action? Press)[] Rows =>
        [
            ("Interstitial Console", null),
            (Subject, null),
            ("Set Ad Fail", () => CurrentState = eAdsDebugState.FAIL),
            ("Set Ad Success", () => CurrentState = eAdsDebugState.SUCCESS),
            ("Set Reward Success", () => CurrentState = eAdsDebugState.SUCCESS | eAdsDebugState.REWARDED),
            ("Set Reward Fail", () => CurrentState = eAdsDebugState.SUCCESS | eAdsDebugState.NOT_REWARDED),
            ("CloseAd", () => CloseInterstitial(false)),
            ("Open Ad", () => CloseInterstitial(true)),
            ($"Current State: {CurrentState}", null),
        ];

    protected override void DrawConsoleWindow(Area room)
    {
        ToggleGUIConsole(false); // it has the same place
        base.DrawConsoleWindow(room);
        var column = new DebugGui.Line(room);
        var rows = Rows;
        for (int i = 0; i < rows.Length; i++)
        {
            var area = column.Share(rows.Length - i);
            if (rows[i].Press is not { } press)
                DebugGui.Label(area, rows[i].Text);
            else if (DebugGui.Button(area, rows[i].Text))
                press();
        }
    }
}
