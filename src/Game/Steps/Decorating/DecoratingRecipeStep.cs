/*
 * Reads the settings of a decorating step from its recipe XML: the layers of its stickers, the
 * objects that bound and anchor them, how many are needed and how large they are. LoadStep takes
 * each from an attribute; a missing one leaves the default text, or -1 for a scale, which the step
 * view and the stage take as not set.
 */
using System.Globalization;
using System.Xml.Linq;
using Corvel.QZB.Recipes;

namespace Corvel.QZB;

public class DecoratingRecipeStep(XElement element) : RecipeStep(element)
{
    /// <summary>
    /// DecoratingStepView and DecoratingStickerOnStageManager compare with an Unset of their own,
    /// so the value must be the same in all three.
    /// </summary>
    const float Unset = -1;

    public string DecorativeType { get; private set; } = "Default";

    /// <summary>Layer of further stickers, which stay when the child decorates afresh.</summary>
    public string PropType { get; private set; } = "";
    public string BoundingObject { get; private set; } = "DecorativeAnchor";
    public string DefaultAnchor { get; private set; } = "";
    public int MinRequiredDecorations { get; private set; }
    public float StickerStartScale { get; private set; } = Unset;
    public float StickerDragScale { get; private set; } = Unset;
    public float StickerMaxScale { get; private set; } = Unset;

    protected override void LoadStep(XElement element)
    {
        base.LoadStep(element);
        // The invariant culture makes "0.5" a half also where the device writes a decimal comma.
        // Text that is no number throws.
        float Scale(string attribute) =>
            element.Text(attribute) is { } text ? float.Parse(text, NumberStyles.Any, CultureInfo.InvariantCulture) : Unset;
        DecorativeType = element.Text("decorativeType") ?? DecorativeType;
        PropType = element.Text("propType") ?? PropType;
        BoundingObject = element.Text("boundingObject") ?? BoundingObject;
        DefaultAnchor = element.Text("defaultAnchor") ?? DefaultAnchor;
        MinRequiredDecorations = element.Whole("minRequired", 0);
        StickerStartScale = Scale("stickerStartScale");
        StickerDragScale = Scale("dragScale");
        StickerMaxScale = Scale("maxStickerScale");
    }
}
