/*
 * Reads from the recipe whether the blender has a lid.
 */
using System.Xml.Linq;
using Corvel.QZB.Recipes;

namespace Corvel.QZB;

public class BlendRecipeStep(XElement element) : RecipeStep(element)
{
    public const string BLENDER_LID_ATTRIBUTE_KEY = "hasLid";
    protected bool m_HasLid = true;
    public bool HasLid => m_HasLid;

    protected override void LoadStep(XElement element)
    {
        base.LoadStep(element);
        // A missing attribute means a lid; one that is present is decided by LooseFlag.
        m_HasLid = element.Text(BLENDER_LID_ATTRIBUTE_KEY) is null || element.LooseFlag(BLENDER_LID_ATTRIBUTE_KEY);
    }
}
