using System.Xml.Linq;

namespace Corvel.QZB;

/// <summary>A ball of meat is pressed flat.</summary>
public class FormPattyRecipeStep(XElement element) : RecipeStep(element);
