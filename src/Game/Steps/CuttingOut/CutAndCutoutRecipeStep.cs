using System.Xml.Linq;

namespace Corvel.QZB;

/// <summary>What was cut gets a shape from a cutter too.</summary>
public class CutAndCutoutRecipeStep(XElement element) : DynamicIngredientCuttingRecipeStep(element);
