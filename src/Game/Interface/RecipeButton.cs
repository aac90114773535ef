namespace Corvel.QZB;

/// <summary>A button that stands for a recipe; who hears it asks for which.</summary>
public class RecipeButton : UIButton
{
    [Authored]
    string m_RecipeName = "";

    public string RecipeName => m_RecipeName;
}
