/*
 * Turns upward finger movement into a ratio from 0 to 1 that drives the rolling animation, its
 * sound, the roll's place and the height at which flat things are clipped. SushiRollingStep
 * listens for the clipping height, then calls Setup, enables touch and starts the animation. Moves
 * are smoothed over the latest points, and just their upward part is added to the ratio. When a
 * finger is lifted at a full ratio, touch is switched off and a PreparationEvent is sent.
 */
namespace Corvel;

/// <summary>Rolls the mat as far as the finger goes up; it never unrolls.</summary>
public class SushiRollController : Component, ITouchable
{
    const int TouchPositionTotal = 3;
    const float BaseLowerLimitPosition = -300;
    const float CurlTime = 0.3f;
    const float CurlWay = 20;
    const float FirstCurl = 0.3f; // of its height

    [Authored]
    Transform? _visualContainer;

    /// <summary>
    /// Upward way of the smoothed finger that makes a full roll; a way of 75 adds 0.25 to the
    /// ratio.
    /// </summary>
    [Authored]
    float _distanceRequiredToRoll = 300;

    [Authored]
    StatePlayer? _animator;

    [Authored]
    string _rollingAnimationName = "";

    [Authored]
    Transform? _upperLimit;

    [Authored]
    Transform? _lowerLimit;

    [Authored]
    Transform? _visualMinPosition;

    [Authored]
    TouchPriority _touchPriority = TouchPriority.Interface6;

    [Authored]
    DirectionalArrowHint? _hint;

    [Authored]
    SoundEffectByRatio? _rollingSfx;

    Action<float>? _sushiClippingUpdated;
    TouchableComponent? _touchableComponent;
    bool _touchesEnabled;
    /// <summary>
    /// The latest points, written round and round. The index tells how many belong to the current
    /// touch, so older ones left in the array do no harm.
    /// </summary>
    readonly Vector3[] _currentTouches = new Vector3[TouchPositionTotal];
    Vector3 _previousAverage;
    int _recentTouchIndex;
    float _rollCompletedRatio;

    public event Action<float> SushiClippingUpdated
    {
        add => Once.Add(ref _sushiClippingUpdated, value);
        remove => _sushiClippingUpdated -= value;
    }

    public bool IsEnabled
    {
        get => _touchesEnabled;
        set
        {
            // The field changes before the touches are cancelled, so a callback from that already
            // finds touch switched off.
            _touchesEnabled = value;
            if (!value)
                _touchableComponent?.TouchHandler.CancelAllTouches();
        }
    }

    public void Setup()
    {
        // Touch and hint are set up once. A later Setup, after going back, resets just the
        // progress, the sound and the roll.
        if (_touchableComponent is null)
        {
            _touchableComponent = new TouchableComponent(this, true);
            _touchableComponent.RegisterTouchComponent(_touchPriority);
            _touchableComponent.TouchHandler.HandleMultipleTouch = true;
            _touchableComponent.TouchHandler.ShouldCancelPreviousTouches = true;
            _hint.Live?.ShowWhile(() => _touchesEnabled);
        }
        _rollCompletedRatio = 0;
        _recentTouchIndex = 0;
        _rollingSfx.Live?.BeginAnew();
        if (_visualContainer != null && _lowerLimit != null)
        {
            // The earlier curl must end before CurlUp reads the scale, or a half-grown roll would
            // be taken for full size.
            Tweens.Kill(_visualContainer, true);
            _visualContainer.Position = _lowerLimit.Position;
            CurlUp(_visualContainer);
        }
        // This sends the first height, so listeners must be added before Setup is called.
        UpdateClippingPosition(BaseLowerLimitPosition);
    }

    /// <summary>Grows from the end of the mat.</summary>
    static void CurlUp(Transform roll)
    {
        Moves.ComeFrom(roll.Owner, roll.Position - new Vector3(0, CurlWay), CurlTime);
        var size = roll.LocalScale;
        // The full size is kept first; the roll then starts at 0.3 of its height and grows back to
        // it.
        roll.LocalScale = size with { Y = size.Y * FirstCurl };
        Tweens.Scale(roll, size, CurlTime).Ease(Ease.OutQuad);
    }

    public void StartAnimation() => UpdateAnimation(0);

    /// <summary>
    /// With room for three points, the fourth overwrites the first.
    /// </summary>
    void Remember(Vector3 point) => _currentTouches[_recentTouchIndex++ % TouchPositionTotal] = point;

    public bool OnTouchBegan(TouchEvent evt)
    {
        if (!_touchesEnabled)
            return false;
        // The curl's tweens would otherwise go on moving and scaling the roll against the finger.
        if (_visualContainer != null)
            Tweens.Kill(_visualContainer, true);
        // Movement is measured from where the finger lands, so touching higher up does not roll
        // the mat by itself.
        _previousAverage = TouchPoints.Of(evt);
        Remember(_previousAverage);
        return true;
    }

    public void OnTouchMoved(TouchEvent evt) => UpdateSushiRolling(TouchPoints.Of(evt));

    public void OnTouchEnded(TouchEvent evt)
    {
        // A cancelled touch neither rolls further nor finishes the step, but what has been rolled
        // so far stays.
        if (evt.Phase != FingerPhase.Canceled)
        {
            UpdateSushiRolling(TouchPoints.Of(evt));
            CheckIfRollingCompleted();
        }
        _recentTouchIndex = 0;
    }

    void UpdateSushiRolling(Vector3 point)
    {
        if (!_touchesEnabled)
            return;
        Remember(point);
        // At least 1, as a point has just been remembered, so the division below is sound.
        int count = Math.Min(TouchPositionTotal, _recentTouchIndex);
        Vector3 average = default;
        for (int i = 0; i < count; i++)
            average += _currentTouches[i];
        average *= 1f / count;
        // A touch that begins at Y 0 and moves to 30 has the average 15, which adds 15 / 300 =
        // 0.05. Moving on to 60 makes the average 30 and adds 0.05 again.
        float up = average.Y - _previousAverage.Y;
        // Kept for downward moves too: after going down, the way up counts from the lower point
        // and the finger need not win back the lost height.
        _previousAverage = average;
        if (up <= 0)
            return;
        _rollCompletedRatio = Numbers.Clamp01(_rollCompletedRatio + up / _distanceRequiredToRoll);
        _rollingSfx.Live?.SetPlayTimeRatio(_rollCompletedRatio);
        ShowRolled(_rollCompletedRatio);
    }

    void ShowRolled(float ratio)
    {
        UpdateAnimation(ratio);
        if (_upperLimit == null || _lowerLimit == null || _visualContainer == null)
            return;
        // With limits at Y 0 and 200, a ratio of 0.5 puts the roll at 100.
        var place = Vector3.Lerp(_lowerLimit.Position, _upperLimit.Position, ratio);
        UpdateClippingPosition(place.Y);
        _visualContainer.Position = place;
    }

    void UpdateAnimation(float ratio) => _animator.Live?.Play(_rollingAnimationName, 0, ratio);

    /// <summary>What lies flat ends where the roll touches it, which is not at its middle.</summary>
    void UpdateClippingPosition(float height)
    {
        // If the roll's middle is at 10 and its lowest point at -15, the height drops by 25: 100
        // becomes 75.
        if (_visualContainer != null && _visualMinPosition != null)
            height -= _visualContainer.Position.Y - _visualMinPosition.Position.Y;
        _sushiClippingUpdated?.Invoke(height);
    }

    void CheckIfRollingCompleted()
    {
        if (!_touchesEnabled || _rollCompletedRatio < 1)
            return;
        // Touch goes off before the event is sent, so a further touch cannot send it again.
        IsEnabled = false;
        PreparationEvent.Send();
    }
}
