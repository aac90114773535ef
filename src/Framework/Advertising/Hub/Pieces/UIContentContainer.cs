/*
 * Makes the panel or the blurb taller by an offset, or shorter by a negative one. Offsets add up:
 * -40 twice takes 80 off.
 */
namespace Corvel.CorvelNetwork;

/// <summary>Lower where a section is lower than its place.</summary>
public class UIContentContainer : Component
{
    [Authored]
    WidgetRect? m_PanelTransform;

    [Authored]
    WidgetRect? m_BlurbTransform;

    public void AdjustPanelHeight(float offset) => Grow(m_PanelTransform, offset);

    public void AdjustBlurbPosition(float offset) => Grow(m_BlurbTransform, offset);

    static void Grow(WidgetRect? rect, float offset) => rect.Live?.SizeDelta += new Vector2(0, offset);
}
