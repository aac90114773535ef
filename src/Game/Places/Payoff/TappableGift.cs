using Corvel.QZB.Hints;

namespace Corvel.QZB;

/// <summary>A wrapped box that opens at the third tap.</summary>
public class TappableGift : Component, ITouchHandler
{
    const string Tap = "Tap";
    const float OpenSFXDelay = 0.55f;
    const float FlightHeight = 200;

    [Authored]
    StatePlayer? _animator;

    [Authored]
    Hint? _tapHint;

    [Authored]
    RewardItem? _rewardItemPrefab;

    [Authored]
    Transform? _rewardAnchor;

    [Authored]
    Transform? _shadow;

    [Authored]
    SoundClip? _appearSFX;

    [Authored]
    List<SoundClip> _tapSFXs = [];

    [Authored]
    SoundClip? _openSFX;

    TouchHandler? _tapHandler;
    Tween? _move;
    int _tapsLeft = 3;
    int _tapSFXIndex;
    Action? _tapsComplete;

    SceneObject? ITouchHandler.Owner => Owner;

    protected override void OnWake() => _tapHandler = new TouchHandler { Delegate = this, HandleMultipleTouch = true };

    protected override void OnDestroyed() => TouchManager.Present?.RemoveTouchHandler(_tapHandler!);

    /// <summary>It flies there in a high arc.</summary>
    public void MoveTo(Vector3 destination, float duration)
    {
        AudioManager.Instance?.PlaySFX(_appearSFX);
        _move?.Complete();
        _shadow.Live?.Owner.Active = false;
        var at = Transform;
        at.Position = at.Position with { Z = destination.Z };
        _move = Tweens
            .Sequence(this)
            .Insert(0, Tweens.MoveX(at, destination.X, duration).Ease(Ease.Linear))
            .Insert(0, Tweens.MoveY(at, at.Position.Y + FlightHeight, duration / 2).Ease(Ease.OutCirc))
            .Insert(duration / 2, Tweens.MoveY(at, destination.Y, duration / 2).Ease(Ease.InCirc))
            .Done(() =>
            {
                _shadow.Live?.Owner.Active = true;
            });
    }

    public void EnableTaps(Action? tapsComplete)
    {
        _tapsComplete = tapsComplete;
        TouchManager.Instance.AddTouchHandler(_tapHandler!);
        _tapHint.Live?.ShowWhile(() => _tapsLeft > 0);
    }

    public bool FingerBegin(TouchEvent evt)
    {
        if (_tapsLeft <= 0 || _animator.Live?.GetFlag(Tap) == true)
            return true; // two fingers at once are one tap
        if (_tapSFXs.Count > 0)
            AudioManager.Instance?.PlaySFX(_tapSFXs[_tapSFXIndex++ % _tapSFXs.Count]);
        _animator.Live?.SetTrigger(Tap);
        if (--_tapsLeft > 0)
            return true;
        AudioManager.Instance?.PlaySFX(_openSFX, OpenSFXDelay);
        TouchManager.Instance.RemoveTouchHandler(_tapHandler!);
        _tapsComplete?.Invoke();
        return true;
    }

    public void FingerMove(TouchEvent evt) { }

    public void FingerEnd(TouchEvent evt) { }

    public void FingerCancel(TouchEvent evt) { }

    /// <summary>Two lie side by side; of more only the first is seen.</summary>
    public void AddRewardItems(IReadOnlyList<string> items)
    {
        if (items.Count == 0)
            return;
        var first = Make(items[0]);
        if (first == null)
            return;
        if (items.Count != 2)
        {
            first.LocalScale *= 0.8f;
            return;
        }
        first.LocalPosition += new Vector3(-90, 20);
        first.LocalScale *= 0.75f;
        if (Make(items[1]) is not { } second)
            return;
        second.LocalPosition += new Vector3(90, 0, -1);
        second.LocalScale *= 0.75f;
    }

    Transform? Make(string item)
    {
        if (_rewardItemPrefab == null || _rewardAnchor == null)
            return null;
        var made = Copy(_rewardItemPrefab!.Owner, _rewardAnchor).Get<RewardItem>()!;
        made.Setup(item);
        return made.Transform;
    }
}
