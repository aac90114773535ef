using System.Xml.Linq;

namespace Corvel.QZB;

public class DoughMixingRecipeStep(XElement element) : MixingRecipeStep(element);
