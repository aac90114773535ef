using Corvel.TouchInput;

namespace Corvel.QZB;

/// <summary>
/// For films that come with every dish: a child who taps beside all things has seen it, and it runs faster to the end of this part.
/// </summary>
public class FastForward : Component
{
    const float Speed = 2.5f;

    State? _part;
    bool _isFast;

    bool IsPlayed => Enabled && _part is not { IsRunningState: false };

    protected override void OnWake()
    {
        _part = Get<State>();
        TouchManager.Instance.OnTouchMissed += OnTouchMissed;
    }

    protected override void OnDestroyed()
    {
        if (!TouchManager.IsInstanceNull)
            TouchManager.Instance.OnTouchMissed -= OnTouchMissed;
        SetFast(false);
    }

    void OnTouchMissed(TouchEvent evt) => SetFast(IsPlayed);

    protected override void OnFrame()
    {
        if (!IsPlayed)
            SetFast(false);
        else if (!_isFast && !TouchManager.Instance.IsHandlingTouches && IsFingerDown)
            SetFast(true); // where nothing may be touched, a finger can mean nothing else
    }

    static bool IsFingerDown
    {
        get
        {
            for (int i = 0; i < Engine.Inputs.FingerCount; i++)
                if (Engine.Inputs.GetFinger(i).Phase == FingerPhase.Began)
                    return true;
            return false;
        }
    }

    void SetFast(bool fast)
    {
        if (_isFast == fast)
            return;
        _isFast = fast;
        Time.Scale = fast ? Speed : 1;
    }
}
