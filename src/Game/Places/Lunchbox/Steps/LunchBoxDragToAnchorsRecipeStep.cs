using System.Xml.Linq;

namespace Corvel.QZB;

public class LunchBoxDragToAnchorsRecipeStep(XElement element) : DragToAnchorsRecipeStep(element);
