namespace Corvel.QZB;

/// <summary>A kitchen tool or machine.</summary>
public class ApplianceTool : RecipeItem
{
    public virtual void EnableAppliance(bool enable) { }
}
