/*
 * Keeps three saved values in memory and writes each one to the SaveManager when it is set. Init
 * hooks LoadImpl to the SaveManager's loading and to the end of a cloud read, then loads at once.
 * Until Init has run the getters give false and 0, and a later load can replace what they give.
 */
using Corvel.Saving.Cloud;

namespace Corvel.QZB;

/// <summary>The game's own saved marks.</summary>
public class CustomSaveManager : SingletonComponent<CustomSaveManager>
{
    const string RateConditionKey = "RATE_THIS_APP_POPUP_FIRST_CONDITION_MET";
    const string GameLoopKey = "COMPLETED_GAME_LOOP";
    const string OfflineWarningsKey = "SAVED_OFFLINE_WARNING_VIEWS";

    bool m_RateThisAppFirstConditionMet;
    bool m_CompletedGameLoop;
    int m_SavedOfflineWarningViews;

    public bool RateThisAppFirstConditionMet
    {
        get => m_RateThisAppFirstConditionMet;
        // The assignment inside the argument sets the field and passes the same value on, so
        // memory and save stay alike.
        set => SaveManager.Instance.Save(RateConditionKey, m_RateThisAppFirstConditionMet = value);
    }

    /// <summary>Whether the child has cooked, packed and eaten at least once.</summary>
    public bool CompletedGameLoop
    {
        get => m_CompletedGameLoop;
        set => SaveManager.Instance.Save(GameLoopKey, m_CompletedGameLoop = value);
    }
    public int SavedOfflineWarningViews
    {
        get => m_SavedOfflineWarningViews;
        set => SaveManager.Instance.Save(OfflineWarningsKey, m_SavedOfflineWarningViews = value, true);
    }

    public void Init()
    {
        // Removing what is not hooked does nothing, and removing it first keeps this event from
        // calling LoadImpl twice.
        SaveManager.Instance.LoadImpl -= LoadImpl;
        SaveManager.Instance.LoadImpl += LoadImpl;
        CoreServices.Get<ICloudSaving>()?.ReadComplete += LoadImpl;
        LoadImpl();
    }

    void LoadImpl()
    {
        m_RateThisAppFirstConditionMet = SaveManager.Instance.Load(RateConditionKey, false);
        m_CompletedGameLoop = SaveManager.Instance.Load(GameLoopKey, false);
        m_SavedOfflineWarningViews = SaveManager.Instance.Load(OfflineWarningsKey, 0);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        // The events hold a reference to this object and would go on calling it after its end.
        SaveManager.Present?.LoadImpl -= LoadImpl;
        CoreServices.Get<ICloudSaving>()?.ReadComplete -= LoadImpl;
    }
}
