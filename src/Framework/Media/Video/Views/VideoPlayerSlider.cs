/*
 * Passes a UI slider's value changes, drags and presses on as events of its own, and lets its
 * position and sprites be set. It subscribes in OnEnabled and removes the same handlers in
 * OnDisabled, so it reports nothing while disabled. VideoPlayerControls listens to Pressed and
 * Released to hold its hide timer while a finger is down.
 */
using Corvel.UI;

namespace Corvel.Video;

/// <summary>Where the film is, and a way to somewhere else in it.</summary>
public class VideoPlayerSlider : VideoPlayerControl
{
    public event Action? DragEnded;
    public event Action? DragStarted;
    public event Action? Pressed;
    public event Action? Released;
    public event Action<float>? ValueUpdated;

    [Authored]
    CUISlider? _slider;

    /// <summary>0 to 1.</summary>
    public float Value
    {
        // Without a slider this reads as 0, the same as the slider's start.
        get => _slider == null ? 0 : _slider.Value;
        set => _slider.Live?.Value = value;
    }
    public Sprite? HandleSprite
    {
        set => SetHandleSprite(value);
    }
    public Sprite? BackgroundSprite
    {
        set => SetBackgroundSprite(value);
    }
    public Sprite? FillSprite
    {
        set => SetFillSprite(value);
    }

    /// <summary>
    /// Null is handed on to the slider here, unlike in VideoPlayerButton, which ignores it.
    /// </summary>
    public void SetHandleSprite(Sprite? sprite) => _slider.Live?.SetHandleImage(sprite);

    public void SetBackgroundSprite(Sprite? sprite) => _slider.Live?.SetBackgroundImage(sprite);

    public void SetFillSprite(Sprite? sprite) => _slider.Live?.SetFillImage(sprite);

    protected override void OnEnabled()
    {
        if (_slider == null)
            return;
        _slider.ValueUpdated += OnValueUpdated;
        _slider.DragStarted += OnDragStarted;
        _slider.DragEnded += OnDragEnded;
        _slider.Pressed += OnPressed;
        _slider.Released += OnReleased;
    }

    protected override void OnDisabled()
    {
        if (_slider == null)
            return;
        _slider.ValueUpdated -= OnValueUpdated;
        _slider.DragStarted -= OnDragStarted;
        _slider.DragEnded -= OnDragEnded;
        _slider.Pressed -= OnPressed;
        _slider.Released -= OnReleased;
    }

    void OnValueUpdated(float value) => ValueUpdated?.Invoke(value);

    /// <summary>
    /// The pointer data is dropped, so listeners learn only that a drag began.
    /// </summary>
    void OnDragStarted(PointerEvent e) => DragStarted?.Invoke();

    void OnDragEnded(PointerEvent e) => DragEnded?.Invoke();

    void OnPressed() => Pressed?.Invoke();

    void OnReleased() => Released?.Invoke();
}
