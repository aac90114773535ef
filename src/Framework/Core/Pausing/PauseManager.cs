using Corvel.Patterns.Singleton;
using Corvel.Patterns.States;

namespace Corvel.Pausing;

public interface IPausable
{
    void OnPause();
    void OnResume();
}

/// <summary>The game's one pause switch: a flag, not a count. The engine's time runs on.</summary>
public sealed class PauseManager : Singleton<PauseManager>
{
    static Action? s_paused;
    static Action? s_resumed;
    readonly List<PausableComponent> _listeners = [];
    bool _isPaused;
    bool _isPausedOnFocusLost;

    static PauseManager() =>
        Statics.OnReset(() =>
        {
            s_paused = null;
            s_resumed = null;
        });

    public static event Action? Paused
    {
        add => s_paused += value;
        remove => s_paused -= value;
    }
    public static event Action? Resumed
    {
        add => s_resumed += value;
        remove => s_resumed -= value;
    }

    public bool IsPaused => _isPaused;

    public void Pause()
    {
        if (_isPaused)
            return;
        Raise(s_paused);
        _isPaused = Context.IsPaused = true;
        Walk(static l => l.PauseBegin());
    }

    public void Resume()
    {
        if (!_isPaused)
            return;
        Walk(static l => l.PauseEnd());
        _isPaused = Context.IsPaused = false;
        Raise(s_resumed);
    }

    /// <summary>One that fails does not keep the others in their old state.</summary>
    static void Raise(Action? subscribers)
    {
        foreach (Action subscriber in Delegate.EnumerateInvocationList(subscribers))
            try
            {
                subscriber();
            }
            catch (Exception e)
            {
                Log.Exception(e);
            }
    }

    /// <summary>Reaches who joins meanwhile, and misses nobody when one leaves.</summary>
    void Walk(Action<PausableComponent> call)
    {
        for (int i = 0; i < _listeners.Count; )
        {
            var listener = _listeners[i];
            try
            {
                call(listener);
            }
            catch (Exception e)
            {
                Log.Exception(e);
            }
            if (i < _listeners.Count && ReferenceEquals(_listeners[i], listener))
                i++;
            else if (_listeners.IndexOf(listener) is >= 0 and var moved)
                i = moved + 1;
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

/// <summary>The handle of an owner that the pause reaches.</summary>
public sealed class PausableComponent
{
    IPausable? PausableObj;

    public PausableComponent(object owner, string identifier = "")
    {
        Identifier = identifier;
        PausableObj =
            owner as IPausable
            ?? throw new ArgumentException("SceneObject must implement a PausableInterface to use a PausableComponent.", nameof(owner));
        PauseManager.Instance.RegisterListener(this);
    }

    public string Identifier { get; }
    public bool IsPaused { get; private set; }

    public string GetIdentifier() => Identifier;

    public override string ToString() => PausableObj?.ToString() ?? "";

    public void PauseBegin()
    {
        PausableObj?.OnPause();
        IsPaused = true;
    }

    public void PauseEnd()
    {
        PausableObj?.OnResume();
        IsPaused = false;
    }

    public void Unregister()
    {
        if (!PauseManager.IsInstanceNull)
            PauseManager.Instance.UnregisterListener(this);
        PausableObj = null;
    }
}

/// <summary>Follows the pause while it is enabled.</summary>
public abstract class PausableBehaviour : Component
{
    protected override void OnEnabled()
    {
        PauseManager.Paused += OnPaused;
        PauseManager.Resumed += OnResumed;
    }

    protected override void OnDisabled()
    {
        PauseManager.Paused -= OnPaused;
        PauseManager.Resumed -= OnResumed;
    }

    protected abstract void OnPaused();
    protected abstract void OnResumed();
}

/// <summary>Stops the clips that play when the pause begins; what starts during it runs.</summary>
public static class AnimationPauseHandler
{
    static readonly List<ClipPlayer> s_animations = [];

    static AnimationPauseHandler() => Statics.OnReset(s_animations.Clear);

    public static void Initialize()
    {
        PauseManager.Paused += OnPaused;
        PauseManager.Resumed += OnResumed;
    }

    static void OnPaused()
    {
        foreach (var player in SceneObject.FindAll<ClipPlayer>())
        {
            if (!player.IsPlaying() || !player.Enabled)
                continue;
            player.Enabled = false;
            s_animations.Add(player);
        }
    }

    static void OnResumed()
    {
        foreach (var player in s_animations)
            player.Live?.Enabled = true;
        s_animations.Clear();
    }
}
