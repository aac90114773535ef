namespace Corvel;

/// <summary>Makes the pieces of a bowl in its own way.</summary>
public interface ISpecialIngredientLoader
{
    QZB.SpecialIngredient? LoadIngredient(string ingredientType);
}
