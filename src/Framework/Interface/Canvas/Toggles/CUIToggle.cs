/*
 * Turns the pointer, selection and value callbacks of WidgetToggle into the events of ICUIButton,
 * plus ValueChanged. The callbacks run the base first and then go through Raise, which is silent
 * while the toggle is not interactable; ValueChanged does not pass that check. Value changes are
 * heard between OnEnabled and OnDisabled. SetStyle is virtual and also runs from OnWake, so
 * derived classes get the authored style through the same path as a later one.
 */
namespace Corvel.UI;

/// <summary>A canvas switch with the events of a button.</summary>
public class CUIToggle : WidgetToggle, ICUIButton, ICUIElement, ICUIStylable<CUIStyleResource?>
{
    public CUIStyleMask DefaultStyleMask = CUIStyleMask.Default;
    public PlatformStyleMaskDictionary PlatformSpecificStyleMasks = new();

    [Authored]
    protected CUIStyleResource? _style;

    protected bool _isPointerInside;

    public event Action<ICUIButton>? Deselected;
    public event Action<ICUIButton>? Pressed;
    public event Action<ICUIButton>? Released;
    public event Action<ICUIButton>? Selected;
    public event Action<bool>? ValueChanged;

    /// <summary>Settled anew with each style.</summary>
    public CUIStyleMask ActiveStyleMask { get; private set; } = CUIStyleMask.Default;
    public CUIStyleResource? Style
    {
        get => _style;
        set => SetStyle(value);
    }

    protected override void OnWake() => SetStyle(_style);

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Changed.Add(OnChanged);
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        Changed.Remove(OnChanged);
    }

    void OnChanged() => OnValueChanged(IsOn);

    protected virtual void OnValueChanged(bool value) => ValueChanged?.Invoke(value);

    public virtual void SetStyle(CUIStyleResource? style)
    {
        _style = style;
        // The masks are read here and nowhere else, so a change to either public field takes
        // effect with the next SetStyle, even one that passes null.
        ActiveStyleMask = PlatformSpecificStyleMasks.GetMask(DefaultStyleMask);
    }

    void Raise(Action<ICUIButton>? listeners)
    {
        if (IsInteractable)
            listeners?.Invoke(this);
    }

    public override void OnPointerEntered(PointerEvent e)
    {
        base.OnPointerEntered(e);
        _isPointerInside = true;
    }

    public override void OnPointerLeft(PointerEvent e)
    {
        base.OnPointerLeft(e);
        _isPointerInside = false;
    }

    public override void OnPressed(PointerEvent e)
    {
        base.OnPressed(e);
        Raise(Pressed);
    }

    public override void OnReleased(PointerEvent e)
    {
        base.OnReleased(e);
        // A finger that slid off or is dragging does not count as a click.
        if (_isPointerInside && !e.IsDragging)
            Raise(Released);
    }

    public override void OnSubmitted()
    {
        base.OnSubmitted();
        // Submitting has no pointer, so Released is raised without asking whether one is inside.
        Raise(Released);
    }

    public override void OnSelected()
    {
        base.OnSelected();
        Raise(Selected);
    }

    public override void OnDeselected()
    {
        base.OnDeselected();
        Raise(Deselected);
    }
}
