namespace Corvel.QZB;

/// <summary>The four pieces of a pick that is cut with its sandwich.</summary>
public class SandwichCocktailPicks : Component
{
    public SceneObject? m_CocktailPickTop;
    public SceneObject? m_CocktailPickLeft;
    public SceneObject? m_CocktailPickRight;
    public SceneObject? m_CocktailPickBottom;
    public SceneObject? CocktailPickTop => m_CocktailPickTop;
    public SceneObject? CocktailPickLeft => m_CocktailPickLeft;
    public SceneObject? CocktailPickRight => m_CocktailPickRight;
    public SceneObject? CocktailPickBottom => m_CocktailPickBottom;
}
