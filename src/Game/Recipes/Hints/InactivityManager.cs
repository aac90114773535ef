namespace Corvel.QZB;

/// <summary>Lets one thing of the step after the other ask for attention.</summary>
public sealed class InactivityManager
{
    static InactivityManager? m_Instance;

    static InactivityManager() => Statics.OnReset(() => m_Instance = null);

    readonly List<InactivityObject> m_ListOfObjects = [];
    readonly List<InactivityObject> _candidates = [];
    bool m_IsActive;

    public static InactivityManager Instance => m_Instance ??= new InactivityManager();
    public static bool IsInstanceNull => m_Instance is null;

    public static void Init() => _ = Instance;

    public void AddInactivityObject(SceneObject? obj)
    {
        if (obj?.Get<InactivityObject>() is { } found)
            m_ListOfObjects.Add(found);
    }

    public void RemoveInactivityObject(SceneObject? obj)
    {
        if (obj?.Get<InactivityObject>() is { } found)
            m_ListOfObjects.Remove(found);
    }

    public void ClearList() => m_ListOfObjects.Clear();

    public void StartInactivityObject()
    {
        StopAllInactivityObjects();
        m_IsActive = true;
        ChooseNext();
    }

    void ChooseNext()
    {
        _candidates.Clear();
        foreach (var o in m_ListOfObjects)
            if (o is { IsDestroyed: false, Owner.ActiveInScene: true })
                _candidates.Add(o);
        if (_candidates.Count == 0)
            return;
        var chosen = _candidates[Random.Range(0, _candidates.Count)];
        chosen.m_OnAnimationOver = ResetInactivityIngredients;
        chosen.StartInactivityAnimation();
    }

    public void StopAllInactivityObjects()
    {
        m_IsActive = false;
        m_ListOfObjects.RemoveAll(o => o == null);
        foreach (var o in m_ListOfObjects)
            o.StopAnimation();
    }

    public void ResetInactivityIngredients()
    {
        if (!m_IsActive)
            return;
        foreach (var o in m_ListOfObjects)
            o.Live?.Rest();
        ChooseNext();
    }
}
