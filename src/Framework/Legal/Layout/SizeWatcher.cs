namespace Corvel.Legal;

/// <summary>Hears of each new size of its rectangle.</summary>
public abstract class SizeWatcher : Component
{
    Vector2 _seen;

    protected WidgetRect? Rect => Transform as WidgetRect;

    protected override void OnLateFrame()
    {
        if (Rect is not { } rect || rect.Size.Equals(_seen))
            return;
        OnSizeChanged(rect);
        _seen = rect.Size;
    }

    protected abstract void OnSizeChanged(WidgetRect rect);
}
