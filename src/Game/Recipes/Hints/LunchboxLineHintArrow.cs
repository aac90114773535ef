namespace Corvel.QZB;

/// <summary>An arrow that goes along a line.</summary>
public class LunchboxLineHintArrow : LineHintAnimation
{
    public void DeactivateHint() => HideItems();
}
