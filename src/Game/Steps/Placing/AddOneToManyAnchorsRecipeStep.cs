using System.Xml.Linq;

namespace Corvel.QZB;

/// <summary>The holes of the muffin tray get their paper cups.</summary>
public class AddOneToManyAnchorsRecipeStep(XElement element) : RecipeStep(element);
