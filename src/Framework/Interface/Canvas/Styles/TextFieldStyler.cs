/*
 * Colours a text field from a style: neutral for the background, the text colour for the writing.
 * Either part may be absent.
 */
namespace Corvel.UI;

public class TextFieldStyler : Component, ICUIStylable<CUIStyleResource?>
{
    [Authored]
    CUIImage? _background;

    [Authored]
    CUIText? _text;

    public CUIStyleResource? Style
    {
        set
        {
            if (value == null)
                return;
            _background.Live?.Color = value.NeutralColor;
            _text.Live?.Color = value.TextColor;
        }
    }
}
