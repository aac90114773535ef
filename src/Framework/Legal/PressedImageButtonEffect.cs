/*
 * Swaps the sprite of an image on press and puts the first one back on release or deselection.
 */
using Corvel.UI;

namespace Corvel.Legal;

/// <summary>Another picture while the button is held.</summary>
public class PressedImageButtonEffect : CUIButtonEffect
{
    [Authored]
    CUIImage? _image;

    [Authored]
    Texture? _pressedTexture;

    Sprite? _pressed;
    Sprite? _normal;

    protected override void OnWake()
    {
        base.OnWake();
        // Taken once on waking: a sprite given to the image later is replaced by this one at the
        // next release.
        _normal = _image.Live?.Sprite;
        _pressed = _pressedTexture == null ? null : new Sprite(_pressedTexture);
    }

    protected override void OnButtonPressed(ICUIButton button)
    {
        base.OnButtonPressed(button);
        _image.Live?.Sprite = _pressed;
    }

    protected override void OnButtonReleased(ICUIButton button)
    {
        base.OnButtonReleased(button);
        _image.Live?.Sprite = _normal;
    }

    /// <summary>
    /// Covers a press that ends without a release on the button.
    /// </summary>
    protected override void OnButtonDeselected(ICUIButton button) => _image.Live?.Sprite = _normal;
}
