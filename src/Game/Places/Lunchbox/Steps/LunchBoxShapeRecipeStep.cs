using System.Xml.Linq;

namespace Corvel.QZB;

public class LunchBoxShapeRecipeStep(XElement element) : LunchBoxCustomizationRecipeStep(element)
{
    /// <summary>The step begins with a lunchbox that its document does not name.</summary>
    public override string Text => $"{base.Text} shape=\"{ShapeLayer.ShapesPath}{LunchBoxShapeStepView.FirstShape}\"";
}
