using System.Xml.Linq;

namespace Corvel.QZB;

public class GrillBunsRecipeStep(XElement element) : GrillRecipeStep(element);
