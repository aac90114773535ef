/*
 * Lets its picture be switched for that of a named cutter, and shows its hint while the touch
 * controller is there, not destroyed and active.
 */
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

    protected override void OnStart()
    {
        base.OnStart();
        m_Hint.Live?.ShowWhile(() => m_TouchController is { IsDestroyed: false, IsActive: true });
    }
}
