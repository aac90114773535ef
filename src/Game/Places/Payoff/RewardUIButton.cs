namespace Corvel.QZB
{
    /// <summary>A button that stands for something won.</summary>
    public class RewardUIButton : UIButton
    {
        public CorvelSprite? m_MainSprite;
        public CorvelSprite? m_Highlight;
        public string m_RewardName = "";
        public string RewardName => m_RewardName;
    }
}

namespace Corvel.QZB.Rewards
{
    public class RewardDebugButton : Component;
}
