using Timer = Corvel.Utilities.Timer;

namespace Corvel;

using QZB;

/// <summary>The new lunchbox appears in its place; then the cafeteria.</summary>
public class GalleryPayoffState : State, IPreparedShelf
{
    public const float PayoffDuration = 5;
    public const float LunchBoxRevealDelay = 0.3f;

    [Authored]
    string _stateId = "";

    [Authored]
    LunchboxGalleryController? _galleryController;

    [Authored]
    SceneObject? _newLunchBoxButton;

    [Authored]
    SceneObject? _homeButton;

    Timer? _payoffTimer;
    Timer? _lunchBoxRevealDelayTimer;

    protected override void OnWake() => StateId = _stateId;

    int Last => _galleryController == null ? -1 : _galleryController.Slots.Count - 1;

    bool _isPrepared;

    /// <summary>The shelf without the new lunchbox, and without buttons.</summary>
    public void Prepare()
    {
        _isPrepared = true;
        if (_galleryController is { } shelf)
        {
            shelf.Initialize(true);
            shelf.ToggleGalleryButtons(false);
            shelf.ToggleItemSlotVisibility(Last, false);
        }
        foreach (var button in (SceneObject?[])[_newLunchBoxButton, _homeButton])
            button.Live?.Active = false;
    }

    public override void OnBegin()
    {
        base.OnBegin();
        if (!_isPrepared)
            Prepare();
        _lunchBoxRevealDelayTimer = new Timer(LunchBoxRevealDelay) { OnDone = () => _galleryController?.RevealLunchbox(Last) };
        _payoffTimer = new Timer(PayoffDuration) { OnDone = () => IsDone = true };
        _lunchBoxRevealDelayTimer.Start();
        _payoffTimer.Start();
    }

    public override void UpdateState()
    {
        base.UpdateState();
        _lunchBoxRevealDelayTimer?.Update();
        _payoffTimer?.Update();
    }

    public override void OnEnd()
    {
        base.OnEnd();
        RecipeManager.Instance.LogGalleryLunchboxCompleted(true);
        FlowManager.Instance.TriggerAction(GameConstants.GO_TO_MAIN_MENU_ACTION, []);
    }

    public override string GetNextStateId() => "";

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        _payoffTimer = null;
        _lunchBoxRevealDelayTimer = null;
    }
}
