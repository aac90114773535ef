using Corvel.Colors;

namespace Corvel.QZB;

/// <summary>Knows what colour is in it.</summary>
public interface ITinted
{
    Color GetAverageTint();
}

/// <summary>A dish: it takes its colour from what was mixed for it.</summary>
public class Dessert : RecipeItem
{
    public Color m_DefaultColor = Color.White;
    public bool m_UseDefaultColor;
    public float m_LightenAmount = 0.1f;
    public float m_DarkenAmount = 0.1f;
    public List<CorvelSprite> m_AssetsAffectedByAverageColor = [];

    [NotAuthored]
    public List<Color> m_DessertColors = [];

    public virtual Color DessertMainColor => m_DessertColors.Count > 0 ? m_DessertColors[0] : Color.White;
    public virtual List<Color> DessertColors => m_DessertColors;

    public override void Copy()
    {
        if (MadeFrom is ITinted bowl)
            UpdateDessertColor(bowl.GetAverageTint());
    }

    public virtual void UpdateDessertColor(Color averageColor)
    {
        var color = m_UseDefaultColor && !RecipeManager.Instance.ContainsFoodColoring() ? m_DefaultColor : averageColor;
        m_DessertColors = [color];
        foreach (var sprite in m_AssetsAffectedByAverageColor)
        {
            if (sprite == null || sprite.MeshRenderer?.OwnMaterial is not { } material)
                continue;
            if (material.Has("_BaseColor"))
            {
                material.SetColor("_BaseColor", color);
                material.SetColor("_HighlightColor", color.Lighten(m_LightenAmount));
                material.SetColor("_OutlineColor", color.Darken(m_DarkenAmount));
            }
            else if (material.Has("_Color"))
                material.SetColor("_Color", color);
        }
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_AssetsAffectedByAverageColor = [];
    }
}
