namespace Corvel.QZB;

/// <summary>What is in the hand while it sprinkles: a jar turned over, or the sponge.</summary>
public class SprinklesJar : RevealingTool
{
    static readonly Vector3 s_aboveMouth = new(19, 52);

    [Authored]
    CorvelSprite? _picture;

    protected override void OnStart()
    {
        base.OnStart();
        m_TouchableComponent!.TouchHandler.IsGround = true; // a touch beside the dish still finds it
    }

    public void Show(string item, float angle)
    {
        if (_picture == null || item.Length == 0)
            return;
        _picture.SwitchSprite(item);
        (_picture.Transform.LocalPosition, _picture.Transform.LocalAngle) = (angle == 0 ? default : s_aboveMouth, angle);
    }
}
