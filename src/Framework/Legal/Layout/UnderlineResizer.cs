using Corvel.UI;

namespace Corvel.Legal;

/// <summary>A line as long as the words above it.</summary>
public class UnderlineResizer : SizeWatcher
{
    const float Overhang = 1.15f;
    static readonly Vector3 s_place = new(0, 5, -1);

    [Authored]
    CUIText? _text;

    [Authored]
    LineStrip? _line;

    protected override void OnSizeChanged(WidgetRect rect)
    {
        if (_text == null || _line == null)
            return;
        float words = 0;
        if (_text.Font is { } font)
            foreach (char sign in _text.Value)
                words += font.WidthOf(sign, _text.Settings.Size, _text.Style);
        var half = new Vector3(MathF.Min(_text.Rect.Size.X, Overhang * words) / 2, 0);
        _line.SetPoints([s_place - half, s_place + half]);
    }
}
