/*
 * Opens and closes a layout part by animating its preferred size. Open switches the parts on,
 * measures them and runs a share from 0 to 1; Close runs it back and ends in CompleteClosing. Grow
 * turns the share into a size and marks the layout for rebuilding. Open and closed are not stored
 * but read from the preferred height, so whatever writes Preferred also changes the state.
 */
using Corvel.Hardware.Services;

namespace Corvel.UI;

/// <summary>A part of a layout that grows out of nothing when it opens, and shrinks again.</summary>
[Needs(typeof(WidgetRect))]
public class CUIExpandableLayoutElement : CUILayoutElement
{
    const int LeastMemoryToAnimate = 1024;

    [Authored]
    bool _matchContentWidth;

    [Authored]
    bool _matchContentHeight;

    [Authored]
    Ease _closeEaseType = Ease.InQuad;

    [Authored]
    Ease _openEaseType = Ease.OutQuad;

    [Authored]
    float _closeDuration = 0.25f;

    [Authored]
    float _closedHeight;

    [Authored]
    float _closedWidth = 300;

    [Authored]
    float _openDuration = 0.25f;

    [Authored]
    float _openedWidth = 300;

    [Authored]
    float _openedHeight = 300;

    [Authored]
    SceneObject?[] _toggleObjects = [];

    CanvasElementEvents? _canvasElementEvents;
    bool _wasLayoutRebuilt;

    public event Action? Closed;
    public event Action? OpenStarted;
    public event Action? Opened;

    WidgetRect Rect => (WidgetRect)Transform;
    public bool IsOpen => Preferred.Y > 0 && Preferred.Y == _openedHeight;
    /// <summary>
    /// A height of -1, which UpdateConstraints sets while measuring, counts as closed too.
    /// </summary>
    public bool IsClosed => Preferred.Y == -1 || Preferred.Y == _closedHeight;

    protected override void OnWake()
    {
        _canvasElementEvents = Get<CanvasElementEvents>();
        // On a device below the limit both tweens last 0. Without a hardware service the authored
        // durations stay.
        if (CoreServices.Get<IHardwareService>() is { SystemMemorySize: < LeastMemoryToAnimate })
            _openDuration = _closeDuration = 0;
    }

    protected override void OnEnabled() => _canvasElementEvents?.LayoutCompleted += OnLayoutCompleted;

    protected override void OnDisabled() => _canvasElementEvents?.LayoutCompleted -= OnLayoutCompleted;

    /// <summary>
    /// Only leaves a note; OnLateFrame does the work, so parts are not switched off from inside the
    /// layout event.
    /// </summary>
    void OnLayoutCompleted() => _wasLayoutRebuilt = true;

    protected override void OnLateFrame()
    {
        if (!_wasLayoutRebuilt)
            return;
        _wasLayoutRebuilt = false;
        // This also runs when a layout ends while the part is already closed, so Closed can be
        // raised again without a new Close, and listeners must bear that.
        if (IsClosed)
            CompleteClosing();
    }

    public void Open()
    {
        OpenStarted?.Invoke();
        foreach (var part in _toggleObjects)
            part.Live?.Active = true;
        // The parts are active by now and can be measured, and the tween needs the opened size
        // found here.
        UpdateConstraints();
        Tweens.Kill(this);
        Tweens.Value(0, 1, _openDuration, Grow, this).Ease(_openEaseType).InRealTime().Id(this).Done(() => Opened?.Invoke());
    }

    public void Close()
    {
        Tweens.Kill(this);
        Tweens.Value(1, 0, _closeDuration, Grow, this).Ease(_closeEaseType).InRealTime().Id(this).Done(CompleteClosing);
    }

    void Grow(float share)
    {
        share = Numbers.Clamp01(share);
        // With the default sizes a share of 0.5 gives a width of 300 and a height of 0 + (300 - 0)
        // * 0.5 = 150.
        SetPreferred(
            new Vector2(_closedWidth + (_openedWidth - _closedWidth) * share, _closedHeight + (_openedHeight - _closedHeight) * share)
        );
    }

    void SetPreferred(Vector2 size)
    {
        Preferred = size;
        Layout.Mark(Rect);
    }

    void CompleteClosing()
    {
        foreach (var part in _toggleObjects)
            part.Live?.Active = false;
        CUIEventSystem.SetSelectedGameObject(null);
        Closed?.Invoke();
    }

    /// <summary>Measures how large its content wants to be.</summary>
    public void UpdateConstraints()
    {
        // Must be read before the height becomes -1, which would make IsOpen false.
        bool wasOpen = IsOpen;
        float height = _openedHeight;
        Preferred = Preferred with { Y = -1 };
        if (_matchContentWidth || _matchContentHeight)
        {
            Layout.Now(Rect);
            var largest = Vector2.Zero;
            // The axes are compared apart, so width and height may come from different parts.
            foreach (var part in GetAllInChildren<WidgetRect>())
                largest = Vector2.Max(largest, new Vector2(Layout.Preferred(part, 0), Layout.Preferred(part, 1)));
            if (_matchContentHeight)
                height = largest.Y;
            if (_matchContentWidth)
                _openedWidth = largest.X;
        }
        _closedHeight = MathF.Max(0, _closedHeight);
        _closedWidth = MathF.Max(0, _closedWidth);
        _openedWidth = MathF.Max(0, _openedWidth);
        _openedHeight = MathF.Max(0, height);
        // An open part takes its new size at once. Otherwise the height stays -1 until Grow sets
        // one.
        if (wasOpen)
            SetPreferred(new Vector2(_openedWidth, _openedHeight));
    }
}
