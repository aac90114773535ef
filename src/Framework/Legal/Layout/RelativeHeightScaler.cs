namespace Corvel.Legal;

/// <summary>Keeps its share of another rectangle's height.</summary>
public class RelativeHeightScaler : SizeWatcher
{
    [Authored]
    WidgetRect? _container;

    [Authored]
    float _share = 1;

    protected override void OnSizeChanged(WidgetRect rect)
    {
        if (_container != null)
            rect.SizeDelta = rect.SizeDelta with { Y = _container.SizeDelta.Y * _share };
    }
}
