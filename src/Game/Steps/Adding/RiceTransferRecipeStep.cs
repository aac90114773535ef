using System.Xml.Linq;

namespace Corvel.QZB;

public class RiceTransferRecipeStep(XElement element) : AddIngredientsRecipeStep(element);
