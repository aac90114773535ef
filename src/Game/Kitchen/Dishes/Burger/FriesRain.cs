namespace Corvel.QZB.Desserts;

/// <summary>The burger's own fries fall, each to where it stays lying.</summary>
public class FriesRain : DroppableIngredient
{
    public override bool IsLanding => m_IsDropping;

    public override void Init(Vector3 target, float width, Transform? parent)
    {
        base.Init(target, width, parent);
        m_DropTime = BurgerDropFriesStep.RainTime;
    }
}
