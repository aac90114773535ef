using Corvel.TouchInput;

namespace Corvel.UI;

/// <summary>Keeps fingers from the scene behind a rectangle of a canvas.</summary>
public class CUITouchBlocker : TouchBlocker
{
    protected override void OnWake()
    {
        if (Get<BoxShape>() is { } box && Transform is WidgetRect rect)
            box.Size = new Vector3(rect.Size.X, rect.Size.Y);
    }
}
