namespace Corvel.UI;

/// <summary>Marks what belongs to the canvas toolkit.</summary>
public interface ICUIElement;

public interface ICUIButton
{
    event Action<ICUIButton>? Deselected;
    event Action<ICUIButton>? Pressed;
    event Action<ICUIButton>? Released;
    event Action<ICUIButton>? Selected;
}

/// <summary>
/// A canvas button for fingers. `Released` means that it was used, and comes once for each tap: when a finger that stayed still
/// lifts, else from the click.
/// </summary>
public class CUIButton : WidgetButton, ICUIButton, ICUIElement
{
    public CUIStyleMask DefaultStyleMask;
    public PlatformStyleMaskDictionary PlatformSpecificStyleMasks = new();

    [Authored]
    CUIText? _text;

    [Authored]
    bool _isTextStyled = true;

    [Authored]
    ControlColours _textColors = new();

    CUIStyleMask _activeStyleMask;
    bool _didPointerUpHandleReleasedAction;
    bool _isPointerInside;
    bool _isStyleMaskInitialized;
    Vector2 _pointerDownPosition;
    Vector2 _pointerUpPosition;

    public event Action<ICUIButton>? Deselected;
    public event Action<ICUIButton>? Pressed;
    public event Action<ICUIButton>? Released;
    public event Action<ICUIButton>? Selected;

    public CUIText? Text => _text;
    public ControlColours BackgroundColors
    {
        get => Colours;
        set => Colours = value;
    }
    public ControlColours ForegroundColors
    {
        get => _textColors;
        set => SetForegroundColors(value);
    }

    /// <summary>Settled at the first use.</summary>
    public CUIStyleMask ActiveStyleMask
    {
        get
        {
            if (!_isStyleMaskInitialized)
            {
                _activeStyleMask = PlatformSpecificStyleMasks.GetMask(DefaultStyleMask);
                _isStyleMaskInitialized = true;
            }
            return _activeStyleMask;
        }
    }

    public void SetInteractable(bool isInteractable) => Interactable = isInteractable;

    public void SetForegroundColors(ControlColours colors)
    {
        _textColors = colors;
        ApplyColors(ControlState.Normal);
    }

    /// <summary>What is hidden has left the finger that rests on it, and its effects let go.</summary>
    protected override void OnDisabled()
    {
        base.OnDisabled();
        if (!_isPointerInside)
            return;
        _isPointerInside = false;
        Raise(Deselected);
    }

    protected override void OnDestroyed()
    {
        Deselected = null;
        Pressed = null;
        Released = null;
        Selected = null;
    }

    void Raise(Action<ICUIButton>? listeners)
    {
        if (IsInteractable)
            listeners?.Invoke(this);
    }

    void Release()
    {
        Raise(Released);
        CUIEventSystem.SetSelectedGameObject(null);
    }

    bool DidStayStill =>
        WidgetEvents.Current is CUIEventSystem events && Vector2.Distance(_pointerDownPosition, _pointerUpPosition) < events.DragThreshold;

    /// <summary>Shows the colours of a state, on picture and text. A button that was switched off keeps its look.</summary>
    void ApplyColors(ControlState state)
    {
        if (!Interactable)
            return;
        if (ActiveStyleMask.ShouldStyleBackground() && Shown is { } background)
            background.FadeColour(Of(Colours, state), Colours.Seconds);
        if (_text == null || !_isTextStyled)
            return;
        _text.Color = Color.White;
        _text.FadeColour(Of(_textColors, state), Colours.Seconds);
    }

    static Color Of(ControlColours colors, ControlState state) =>
        state switch
        {
            ControlState.Highlighted => colors.Highlighted,
            ControlState.Pressed => colors.Pressed,
            ControlState.Disabled => colors.Disabled,
            _ => colors.Normal,
        };

    protected override void OnState(ControlState state, bool instant)
    {
        base.OnState(state, instant);
        ApplyColors(state);
    }

    public override void OnPointerEntered(PointerEvent e)
    {
        base.OnPointerEntered(e);
        _isPointerInside = true;
        ApplyColors(ControlState.Highlighted);
        Raise(Selected);
    }

    public override void OnPointerLeft(PointerEvent e)
    {
        base.OnPointerLeft(e);
        _isPointerInside = false;
        ApplyColors(ControlState.Normal);
        Raise(Deselected);
        CUIEventSystem.SetSelectedGameObject(null);
    }

    public override void OnPressed(PointerEvent e)
    {
        base.OnPressed(e);
        _pointerDownPosition = e.Position;
        _didPointerUpHandleReleasedAction = false;
        if (_isPointerInside)
            Raise(Pressed);
        ApplyColors(ControlState.Pressed);
    }

    public override void OnReleased(PointerEvent e)
    {
        base.OnReleased(e);
        _pointerUpPosition = e.Position;
        if (_isPointerInside && DidStayStill && WidgetEvents.IsDelivering)
        {
            _didPointerUpHandleReleasedAction = true;
            Release();
        }
        _pointerDownPosition = default;
        _pointerUpPosition = default;
        ApplyColors(ControlState.Normal);
    }

    public override void OnClicked(PointerEvent e)
    {
        base.OnClicked(e);
        if (_didPointerUpHandleReleasedAction)
            _didPointerUpHandleReleasedAction = false;
        else if (WidgetEvents.IsDelivering)
            Release();
    }

    public override void OnSelected()
    {
        base.OnSelected();
        _isPointerInside = true;
        Raise(Selected);
        ApplyColors(ControlState.Highlighted);
    }

    public override void OnDeselected()
    {
        base.OnDeselected();
        _isPointerInside = false;
        Raise(Deselected);
        ApplyColors(ControlState.Normal);
    }

    public override void OnSubmitted()
    {
        base.OnSubmitted();
        _isPointerInside = true;
        if (!WidgetEvents.IsDelivering)
            return;
        Raise(Released);
        ApplyColors(ControlState.Pressed);
    }
}
