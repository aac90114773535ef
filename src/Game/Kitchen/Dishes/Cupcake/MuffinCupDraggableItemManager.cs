using Corvel.QZB.Hints;

namespace Corvel.QZB;

/// <summary>The stack of cups of one design.</summary>
public class MuffinCupDraggableItemManager : SubjectObserver, IKnowsWay
{
    public const string EmptyList = "EMPTYLIST";

    /// <summary>The cup that stands for one dragged out of the tray.</summary>
    public const int CupToDrag = 2;

    public List<MuffinCupDraggableItem> m_MuffinCups = [];

    [Authored]
    Hint? _dragHint;

    public SoundClip[] m_OrderedDropSFX = [];
    bool _initialized;
    int _currentOrderedDropSFX;

    MuffinCupDraggableItem? _draggedCup;

    /// <summary>Whether a cup is in a hand, or on its way back.</summary>
    public bool IsAnyAway => m_MuffinCups.Exists(static cup => cup.IsHeld || Tweens.IsTweening(cup.Transform));

    /// <summary>One that another finger holds stays in that hand.</summary>
    MuffinCupDraggableItem? FindCupToDrag() => m_MuffinCups.Skip(CupToDrag).Concat(m_MuffinCups).FirstOrDefault(static cup => !cup.IsHeld);

    /// <summary>Until the stack stands at its place no cup can be taken: each returns to where it was when it could.</summary>
    protected override void OnWake()
    {
        _dragHint.Live?.ShowWhile(() => TryFindWay(out _, out _));
        foreach (var cup in m_MuffinCups)
            cup.Disable();
    }

    public bool TryFindWay(out Vector3 from, out Vector3 to)
    {
        from = default;
        to = default;
        if (m_MuffinCups.Count == 0 || m_MuffinCups[^1] is not { } cup)
            return false;
        if (cup.m_TargetZones.Find(static hole => hole is { IsDestroyed: false, Enabled: true }) is not { } free)
            return false;
        from = cup.Transform.Position;
        to = free.Transform.Position;
        return true;
    }

    public void Disable() => _dragHint.Live?.Disable();

    public void Initialize()
    {
        if (_initialized)
            return;
        _initialized = true;
        _currentOrderedDropSFX = 0;
        foreach (var cup in m_MuffinCups)
        {
            cup.Enable();
            cup.ResetInitialPosition();
        }
    }

    public void SetAnchorTarget(SceneObject plate)
    {
        foreach (var cup in m_MuffinCups)
            cup.m_TargetZones = [.. plate.GetAllInChildren<FlatBox>()];
    }

    public void RegisterCupObserver(IObserver observer)
    {
        foreach (var cup in m_MuffinCups)
        {
            cup.RegisterObserver(observer);
            cup.RegisterObserver(this);
        }
    }

    public void Remove(MuffinCupDraggableItem cup)
    {
        m_MuffinCups.Remove(cup);
        if (m_MuffinCups.Count == 0)
            NotifyObservers(EmptyList);
    }

    public void DraggingFromTray() => ToggleDraggedCupRenderers(false);

    /// <summary>While it is not seen, nobody can take it either.</summary>
    public void ToggleDraggedCupRenderers(bool enable)
    {
        if (!enable)
            _draggedCup ??= FindCupToDrag();
        if (_draggedCup is not { } cup)
            return;
        foreach (var painter in cup.Owner.GetAllInChildren<Renderer>())
            painter.Enabled = enable;
        if (enable)
        {
            cup.Enable();
            _draggedCup = null;
        }
        else
            cup.Disable();
    }

    public void DragTouchEnded(Vector3 position)
    {
        if ((_draggedCup ?? FindCupToDrag()) is not { } cup)
            return;
        ToggleDraggedCupRenderers(true);
        cup.Transform.Position = position;
        cup.LetGo();
    }

    public void PlaySFX()
    {
        if (m_OrderedDropSFX.Length > 0)
            AudioManager.Instance?.PlaySFX(m_OrderedDropSFX[Math.Min(_currentOrderedDropSFX++, m_OrderedDropSFX.Length - 1)]);
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (subject is MuffinCupDraggableItem && argument is DraggableItem.eState.DRAG_ENDED_INSIDE_ZONE)
            PlaySFX();
    }
}
