using Corvel.UI;

namespace Corvel.CorvelNetwork;

/// <summary>Says in the player's language that this is a promotion, on a plate as long as the word.</summary>
public class UILocalizedAdText : Component
{
    const float HalfLetter = 12 * 0.5f;

    [Authored]
    CUIText? m_AdText;

    [Authored]
    WidgetGraphic? m_AdTextColorFill;

    float _rectLength;

    protected override void OnWake() => _rectLength = m_AdTextColorFill.Live?.Rect.OffsetMin.X ?? 0;

    public void UpdateAdText()
    {
        if (m_AdText != null && m_AdTextColorFill is { IsDestroyed: false, Rect: var fill })
            fill.OffsetMin = new Vector2(_rectLength - m_AdText.Value.Length * HalfLetter, fill.OffsetMin.Y);
    }
}
