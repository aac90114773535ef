namespace Corvel.Pausing;

public interface IPausable
{
    void OnPause();
    void OnResume();
}

/// <summary>The game's one pause switch: a flag, not a count. The engine's time runs on.</summary>
public sealed class PauseManager : Singleton<PauseManager>
{
    readonly List<PausableComponent> _listeners = [];
    bool _isPaused;
    bool _isWanted;
    bool _isChanging;
    bool _isPausedOnFocusLost;

    public static event Action? Paused;
    public static event Action? Resumed;

    public bool IsPaused => _isPaused;

    public void Pause() => Change(true);

    public void Resume() => Change(false);

    /// <summary>Who is told of a change may ask for the next one. It comes when all have heard of this one.</summary>
    void Change(bool paused)
    {
        _isWanted = paused;
        if (_isChanging)
            return;
        _isChanging = true;
        while (_isPaused != _isWanted)
            if (_isWanted)
                Begin();
            else
                End();
        _isChanging = false;
    }

    void Begin()
    {
        Paused.InvokeEach();
        _isPaused = Context.IsPaused = true;
        Walk(static l => l.PauseBegin());
    }

    void End()
    {
        Walk(static l => l.PauseEnd());
        _isPaused = Context.IsPaused = false;
        Resumed.InvokeEach();
    }

    /// <summary>Calls everybody once, also when some leave or join during the calls.</summary>
    void Walk(Action<PausableComponent> call)
    {
        HashSet<PausableComponent> reached = [];
        for (int i = 0; i < _listeners.Count; i++)
        {
            var listener = _listeners[i];
            if (!reached.Add(listener))
                continue;
            call.InvokeEach(listener);
            if (i >= _listeners.Count || !ReferenceEquals(_listeners[i], listener))
                i = -1; // the places have changed
        }
    }

    public void RegisterListener(PausableComponent pausable) => _listeners.Add(pausable);

    public void UnregisterListener(PausableComponent pausable) => _listeners.Remove(pausable);

    public void ClearAll() => _listeners.Clear();

    public override void Clear()
    {
        base.Clear();
        _listeners.Clear();
    }

    public void OnApplicationPause(bool paused)
    {
        if (paused)
        {
            _isPausedOnFocusLost = _isPaused;
            Pause();
        }
        else if (!_isPausedOnFocusLost)
            Resume();
    }
}
