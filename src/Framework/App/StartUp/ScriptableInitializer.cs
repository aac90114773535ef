namespace Corvel.Initialization;

/// <summary>A piece of start-up. It tells its outcome exactly once, at once or frames later.</summary>
public abstract class ScriptableInitializer : DataAsset
{
    [Authored]
    bool _haltOnFailure;

    bool _isInitialized;

    public event Action<ScriptableInitializer>? Failed;
    public event Action<ScriptableInitializer>? Succeeded;

    public bool HaltOnFailure => _haltOnFailure;
    public virtual bool IsInitialized => _isInitialized;

    void Reset()
    {
        _isInitialized = false;
        Failed = null;
        Succeeded = null;
    }

    protected override void OnDisabled() => Reset();

    protected override void OnEnabled() => Reset();

    public abstract void Initialize();

    protected virtual void OnFailure()
    {
        _isInitialized = false;
        Failed?.Invoke(this);
    }

    protected virtual void OnSuccess()
    {
        _isInitialized = true;
        Succeeded?.Invoke(this);
    }
}
