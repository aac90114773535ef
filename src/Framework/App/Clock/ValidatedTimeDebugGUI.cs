/*
 * Draws the text of ValidatedTime over the whole window and reads IsTrusted at each draw.
 */
namespace Corvel.Ntp;

/// <summary>Shows the clock on the screen: green when it is trusted.</summary>
public sealed class ValidatedTimeDebugGUI : Component
{
    DebugStyle? _boxStyle;

    protected override void OnDebugGui()
    {
        // Built on the first draw and then kept, so the font size follows the window height of
        // that moment: 1080 gives 22.
        _boxStyle ??= new()
        {
            Anchor = TextAnchor.LowerCenter,
            FontSize = (int)MathF.Round(Window.Height / 50f),
            Bold = true,
            RichText = true,
        };
        var color = ValidatedTime.IsTrusted ? Color.Green : Color.Red;
        if (_boxStyle.Color != color)
            _boxStyle = _boxStyle with { Color = color };
        var screen = new Area(0, 0, Window.Width, Window.Height);
        DebugGui.Box(screen);
        DebugGui.Label(screen, ValidatedTime.Instance.ToString(), _boxStyle);
    }
}
