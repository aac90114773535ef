namespace Corvel.Gameplay.Stickers;

/// <summary>Can look pressed although no finger is on it.</summary>
public class HighlightableButton : UIButton
{
    public void SetHighlight(bool highlight) => SwitchSprite(highlight ? ButtonDownSpriteName : ButtonUpSpriteName);
}
