/*
 * Reads the tilt in each frame and tells the current IPouring item to begin or pause, with a
 * button and a hint made from templates. ActivateHint calls Setup when there is no button yet; the
 * item and IsActive are set from outside. DestroyTilt clears the references, so the next
 * ActivateHint builds them anew.
 */
using Corvel.QZB.Hints;

namespace Corvel.QZB;

/// <summary>Pours while the device is tilted to the left. Who cannot tilt presses the button.</summary>
public class PouringTilt : Component
{
    public const string TiltButtonPrefabPath = "Prefabs/GameScene/TiltButtonContainer";
    public const float PouringTiltTrigger = -0.4f;
    const float HintDepth = -20;

    /// <summary>
    /// When set, levelling the device does not pause the pouring.
    /// </summary>
    public bool m_OneTimePour;

    [Authored]
    Hint? _tiltHintPrefab;

    bool _isActive;
    TiltButton? _tiltButton;
    SceneObject? _tiltContainer;
    Hint? _tiltHint;
    Vector3 _hintFromItem;

    public IPouring? PouringItem { get; set; }
    public bool IsActive
    {
        get => _isActive;
        set
        {
            // Only the change from active to inactive hides the button.
            if (_isActive && !value)
                EnableTiltButton(false);
            _isActive = value;
        }
    }

    protected override void OnFrame()
    {
        LeadHint();
        if (!_isActive || PouringItem is not { } item || PauseManager.Instance.IsPaused)
            return;
        // BeginPouring is called in every frame of tilting, so an item must bear repeated calls.
        // Likewise PausePouring while the device is level, unless the button has fired: then the
        // button's pouring is left alone.
        if (Engine.Inputs.Tilt.X <= PouringTiltTrigger)
            item.BeginPouring();
        else if (!m_OneTimePour && _tiltButton is { IsDestroyed: false, ButtonFired: false })
        {
            item.PausePouring();
            EnableTiltButton(true);
        }
    }

    /// <summary>It shows there whenever nothing is poured.</summary>
    public void ActivateHint(Vector3 targetPosition)
    {
        if (_tiltButton == null)
            Setup(targetPosition);
        if (_tiltHint == null)
            return;
        // The distance is kept so that LeadHint can restore it: a hint 2 to the right of an item
        // at X 1 goes to X 6 when the item moves to 4.
        _hintFromItem = _tiltHint.Transform.Position - PlaceOfItem;
        // Without an item the comparison is null == false, which is false, so the hint stays away.
        _tiltHint.ShowWhile(() => _isActive && PouringItem?.IsPouring() == false);
    }

    Vector3 PlaceOfItem => PouringItem is Component { IsDestroyed: false } item ? item.Transform.Position : default;

    /// <summary>What pours goes from one cup to the next.</summary>
    void LeadHint()
    {
        if (_isActive && _tiltHint != null)
            _tiltHint.Transform.Position = PlaceOfItem + _hintFromItem;
    }

    public void Setup(Vector3 targetPosition)
    {
        // Made before the button's template is looked up, so this hint exists even if that lookup
        // fails.
        if (_tiltHintPrefab != null && _tiltHint == null)
        {
            _tiltHint = Copy(_tiltHintPrefab);
            _tiltHint.Transform.Position = targetPosition + new Vector3(0, 0, HintDepth);
        }
        if (Assets.ByPath<SceneObject>(TiltButtonPrefabPath) is not { } template)
        {
            Log.Error("Failed to load prefab: " + TiltButtonPrefabPath);
            return;
        }
        _tiltContainer = Copy(template);
        _tiltButton = _tiltContainer.GetInChildren<TiltButton>(true);
        if (_tiltButton != null)
        {
            _tiltButton.PouringTilt = this;
            Moves.Pop(_tiltButton.Owner);
        }
        // The container's own hint serves only when no hint was authored; it keeps its depth.
        if (_tiltHint != null)
            return;
        _tiltHint = _tiltContainer.GetInChildren<Hint>(true);
        if (_tiltHint != null)
            _tiltHint.Transform.Position = targetPosition.WithZ(_tiltHint.Transform.Position.Z);
    }

    public void DisableHint() => _tiltHint.Live?.Disable();

    public void EnableTiltButton(bool shown) => Moves.ShowButton(_tiltButton, shown);

    public void DestroyTilt()
    {
        Destroy(_tiltContainer);
        // An authored hint is not inside the container and has to be destroyed separately.
        Destroy(_tiltHint.Live?.Owner);
        _tiltContainer = null;
        _tiltButton = null;
        _tiltHint = null;
    }

    protected override void OnDestroyed()
    {
        PouringItem = null;
        DestroyTilt();
    }
}
