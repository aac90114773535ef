namespace Corvel.CorvelNetwork;

/// <summary>A list that shares its place with something else reaches further down.</summary>
public class UIResizeScrollRect : Component
{
    const float SharedBottom = -275;

    [Authored]
    WidgetRect? m_ScrollRect;

    protected override void OnStart()
    {
        if (m_ScrollRect != null && Owner.Parent is { Children.Count: >= 2 })
            m_ScrollRect.OffsetMin = m_ScrollRect.OffsetMin with { Y = SharedBottom };
    }
}
