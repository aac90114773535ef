/*
 * Turns the release of a UI button into a plain event and lets its sprites be changed. It listens
 * to the button only while enabled.
 */
using Corvel.UI;

namespace Corvel.Video;

public class VideoPlayerButton : VideoPlayerControl
{
    public event Action? Released;

    [Authored]
    CUIButton? _button;

    public Sprite? IdleSprite
    {
        set => SetIdleSprite(value);
    }
    public Sprite? PressedSprite
    {
        set => SetPressedSprite(value);
    }

    protected override void OnEnabled() => _button.Live?.Released += OnReleased;

    protected override void OnDisabled() => _button.Live?.Released -= OnReleased;

    void OnReleased(ICUIButton button) => Released?.Invoke();

    public void SetIdleSprite(Sprite? sprite)
    {
        // Null is ignored, so a sprite that was not authored leaves the button's own look in
        // place.
        if (sprite is not null)
            _button.Live?.NormalSprite = sprite;
    }

    public void SetPressedSprite(Sprite? sprite)
    {
        if (sprite is not null)
            _button.Live?.Sprites.Pressed = sprite;
    }
}
