using System.Xml.Linq;

namespace Corvel.QZB;

/// <summary>The dish goes into a freezer.</summary>
public class FreezeRecipeStep(XElement element) : RecipeStep(element);

/// <summary>Something is laid on the grill.</summary>
public class GrillRecipeStep(XElement element) : RecipeStep(element);

public class GrillBunsRecipeStep(XElement element) : GrillRecipeStep(element);

/// <summary>A ball of meat is pressed flat.</summary>
public class FormPattyRecipeStep(XElement element) : RecipeStep(element);
