/*
 * Setting Style hands the button its colour sets from the style, each only if its own authored
 * switch is on. A missing button or a null style changes nothing, so the button then keeps the
 * colours it has.
 */
namespace Corvel.UI;

/// <summary>Gives a button the colours of the screen's style.</summary>
public class ButtonStyler : Component, ICUIStylable<CUIStyleResource?>
{
    [Authored(Find = FindIn.Self)]
    CUIButton? _button;

    [Authored]
    bool _isBackgroundStyled = true;

    [Authored]
    bool _isForegroundStyled = true;

    public CUIStyleResource? Style
    {
        set
        {
            if (_button == null || value == null || !_button.ActiveStyleMask.ShouldStyleBackground())
                return;
            if (_isBackgroundStyled)
                _button.BackgroundColors = value.ButtonColors;
            if (_isForegroundStyled)
                _button.ForegroundColors = value.ButtonTextColors;
        }
    }
}
