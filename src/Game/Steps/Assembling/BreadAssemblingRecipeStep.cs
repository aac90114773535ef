using System.Xml.Linq;

namespace Corvel.QZB;

public class BreadAssemblingRecipeStep(XElement element) : AssemblingRecipeStep(element);
