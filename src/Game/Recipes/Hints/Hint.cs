namespace Corvel.QZB.Hints;

/// <summary>Shows a gesture when the child hesitates, and hides it as soon as something is done.</summary>
public class Hint : Component
{
    [Authored]
    SceneObject? _hint;

    [Authored]
    float _initialDelay = 0.5f;

    float _time;
    bool _waitingForDelay = true;
    bool _accessed;

    protected override void OnStart()
    {
        if (!_accessed)
            Enabled = false;
        if (!_accessed || _waitingForDelay)
            Stop();
    }

    void Show(bool visible) => _hint.Live?.Active = visible;

    public void Stop()
    {
        Show(false);
        _time = 0;
        _waitingForDelay = true;
    }

    public void Enable()
    {
        _accessed = true;
        Enabled = true;
        if (_waitingForDelay)
            _time = 0;
    }

    public void Disable()
    {
        _accessed = true;
        Enabled = false;
        Stop();
    }

    public void RegisterActivity()
    {
        if (IsActiveAndEnabled)
            Stop();
    }

    protected override void OnFrame()
    {
        if (Hand.IsBusy)
            Stop();
        else if (_waitingForDelay && (_time += Time.Delta) >= _initialDelay)
        {
            _waitingForDelay = false;
            Show(true);
        }
    }
}
