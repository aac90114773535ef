namespace Corvel.QZB;

/// <summary>Hears how full the slush is; a top that shows it overrides this.</summary>
public class SlushTopController : Component
{
    protected Color m_CurrentPourColor = Color.White;

    public virtual void UpdateLiquidRatio(float liquidRatio, Color currentColor) { }
}
