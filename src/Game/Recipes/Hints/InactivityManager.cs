/*
 * Draws at random which registered thing has its turn to call for the child's attention.
 * InactivityObjects enter the list when enabled, leave it when disabled, and compare themselves
 * with Chosen; the first question in a frame runs Choose, and later ones get the same answer.
 * Choose gathers the useful things, measures the hesitation and keeps its choice for a turn, as
 * long as that thing stays useful.
 */
namespace Corvel.QZB;

/// <summary>Of all things that a hand could take now, one after the other has its turn to ask for it.</summary>
public sealed class InactivityManager
{
    /// <summary>From one thing's turn to the next: its movement, and the same quiet time as before the first.</summary>
    public const float TurnTime = InactivityObject.ANIMATION_DURATION + InactivityObject.FIRST_WAIT_DELAY;

    static InactivityManager? m_Instance;

    readonly List<InactivityObject> m_ListOfObjects = [];
    readonly List<InactivityObject> _useful = [];
    bool m_IsActive = true;
    /// <summary>
    /// A struct that Measure changes, so the field must not be readonly; default starts the wait
    /// anew.
    /// </summary>
    Hesitation _hesitation;
    InactivityObject? _chosen;
    int _turn = -1;
    int _frame;

    public static InactivityManager Instance => m_Instance ??= new InactivityManager();
    public static bool IsInstanceNull => m_Instance is null;

    /// <summary>Whose turn it is.</summary>
    public InactivityObject? Chosen
    {
        get
        {
            if (_frame != Time.FrameCount)
                Choose();
            _frame = Time.FrameCount;
            return _chosen;
        }
    }

    void Choose()
    {
        _useful.Clear();
        if (m_IsActive)
            foreach (var o in m_ListOfObjects)
                if (o.IsUseful)
                    _useful.Add(o);
        float time = _hesitation.Measure(_useful.Count > 0) - InactivityObject.FIRST_WAIT_DELAY;
        // After 12 seconds, 12 - 5 = 7 and 7 / 5.8 gives turn 1. The test for less than 0 is
        // needed because the cast would turn -3 / 5.8 into 0.
        int turn = time < 0 ? -1 : (int)(time / TurnTime);
        if (turn >= 0 && turn == _turn && _chosen is not null && _useful.Contains(_chosen))
            return;
        _turn = turn;
        // With nothing useful Measure gives 0 and the turn is -1, so the list is never empty at
        // the draw.
        _chosen = turn < 0 ? null : _useful[Random.Range(0, _useful.Count)];
    }

    public static void Init() => _ = Instance;

    public void AddInactivityObject(SceneObject? obj)
    {
        if (obj?.Get<InactivityObject>() is { } found && !m_ListOfObjects.Contains(found))
            m_ListOfObjects.Add(found);
    }

    public void RemoveInactivityObject(SceneObject? obj)
    {
        if (obj?.Get<InactivityObject>() is { } found)
            m_ListOfObjects.Remove(found);
    }

    public void ClearList() => m_ListOfObjects.Clear();

    public void StartInactivityObject() => (m_IsActive, _hesitation) = (true, default);

    public void StopAllInactivityObjects() => m_IsActive = false;

    public void ResetInactivityIngredients() => _hesitation = default;
}
