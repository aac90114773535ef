namespace Corvel.QZB;

public class CutAndCutoutTool : RecipeItem
{
    public TouchController? m_TouchController;
    public HintAnimation? m_Hint;

    [Authored]
    CorvelSprite? _picture;

    public TouchController? TouchController => m_TouchController;

    public void Become(string cutter)
    {
        if (_picture != null && cutter.Length > 0)
            _picture.SwitchSprite(cutter);
    }

    public void ToggleHint(bool isActive)
    {
        if (m_Hint == null)
            return;
        if (isActive)
        {
            m_Hint.Owner.Active = true;
            m_Hint.StartAnimation();
            return;
        }
        m_Hint.StopAnimation();
        m_Hint.Owner.Active = false;
    }
}
