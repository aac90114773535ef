/*
 * Passes the presses, drags and value changes of WidgetSlider on as events, after the base has
 * handled them, and lets its three images be swapped. Presses and drags are passed on without
 * asking whether the slider is interactable.
 */
namespace Corvel.UI;

/// <summary>A canvas slider that tells of its drags and of each new value.</summary>
public class CUISlider : WidgetSlider
{
    [Authored]
    WidgetImage? _background;

    [Authored]
    WidgetImage? _handle;

    [Authored]
    WidgetImage? _fill;

    /// <summary>
    /// Hides the base member of the same name, so code that holds this as a WidgetSlider reaches
    /// the other one.
    /// </summary>
    public new event Action<PointerEvent>? DragEnded;
    public event Action<PointerEvent>? DragStarted;

    /// <summary>A finger is on it, whether it moves or not, until Released.</summary>
    public event Action? Pressed;
    public event Action? Released;
    public event Action<float>? ValueUpdated;

    protected override void OnEnabled()
    {
        base.OnEnabled();
        // Paired with the removal in OnDisabled; without it, enabling again would report a change
        // twice.
        Changed.Add(OnValueChanged);
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        Changed.Remove(OnValueChanged);
    }

    void OnValueChanged() => ValueUpdated?.Invoke(Value);

    public override void OnPressed(PointerEvent e)
    {
        base.OnPressed(e);
        Pressed?.Invoke();
    }

    public override void OnReleased(PointerEvent e)
    {
        base.OnReleased(e);
        Released?.Invoke();
    }

    public override void OnDragBegan(PointerEvent e)
    {
        base.OnDragBegan(e);
        DragStarted?.Invoke(e);
    }

    public override void OnDragEnded(PointerEvent e)
    {
        base.OnDragEnded(e);
        DragEnded?.Invoke(e);
    }

    static void SetImage(WidgetImage? image, Sprite? sprite)
    {
        // A null sprite keeps the picture already shown, so these setters cannot clear an image.
        if (image != null && sprite is not null)
            image.Sprite = sprite;
    }

    public void SetHandleImage(Sprite? sprite) => SetImage(_handle, sprite);

    public void SetBackgroundImage(Sprite? sprite) => SetImage(_background, sprite);

    public void SetFillImage(Sprite? sprite) => SetImage(_fill, sprite);
}
