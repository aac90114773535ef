namespace Corvel.QZB;

/// <summary>A button that stands for something won; who hears it asks for what.</summary>
public class RewardUIButton : UIButton
{
    public CorvelSprite? m_MainSprite;
    public CorvelSprite? m_Highlight;

    [Authored]
    string m_RewardName = "";

    public string RewardName => m_RewardName;
}
