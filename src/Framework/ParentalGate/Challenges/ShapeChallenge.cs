/*
 * Puts a coloured shape on each collected button and asks for one of them by name. Reset needs the
 * buttons that EnableUI gathers. It joins colour and shape into a name such as GreyHeart, which
 * serves as button text, as answer and as part of the question's localization key. AgeGateKeypad
 * reports that text for a key without a number, so it can be compared with the answer.
 */
using Corvel.UI;

namespace Corvel.AgeGates;

/// <summary>One of several shapes has to be tapped.</summary>
public class ShapeChallenge : PictureChallenge, IAnswerableChallenge
{
    /// <summary>
    /// Member names end up in sprite paths and localization keys, so renaming one means renaming
    /// those too. Reset casts random numbers to these enums, which needs values that run from zero
    /// without gaps.
    /// </summary>
    public enum Shapes
    {
        Triangle,
        Square,
        Circle,
        Heart,
    }

    public enum Colours
    {
        Black,
        Grey,
        White,
    }

    public const string Name = "Shape";

    static readonly int _allShapesLength = Enum.GetValues<Shapes>().Length;
    static readonly int _allColoursLength = Enum.GetValues<Colours>().Length;

    public ShapeChallenge(AgeGateViewUi? ui, Dictionary<string, object?>? parameters)
        : base(ui)
    {
        SetGateType(Name);
        MoveToLayer(ui, parameters);
    }

    public IReadOnlyList<CUIButton> ShapeButtons => _buttons;
    public string Answer => _answer;

    protected override void SetCommonUIActive(bool isActive)
    {
        base.SetCommonUIActive(isActive);
        AgeGateViewUi.Show(isActive, UI?.KeypadShapes);
    }

    public override void Reset()
    {
        // Before the buttons are found there is nothing to draw on, and question and answer stay
        // as they were.
        if (ShapeButtons.Count == 0)
            return;
        List<Shapes> shapes = [.. Enum.GetValues<Shapes>()];
        List<Colours> colours = [Colours.White, Colours.Grey, Colours.Black];
        int correct = Random.Range(0, ShapeButtons.Count);
        var colour = (Colours)Random.Range(0, _allColoursLength);
        var shape = (Shapes)Random.Range(0, _allShapesLength);
        for (int i = 0; i < ShapeButtons.Count; i++)
        {
            string name = $"{colour}{shape}";
            if (i == correct)
            {
                _answer = name;
                SetLocalizedShapeQuestion(name);
            }
            Show(ShapeButtons[i], name, shape, colour);
            // A used shape leaves the pool, so four buttons show four different shapes and only
            // one fits the question.
            shapes.Remove(shape);
            colours.Remove(colour);
            if (shapes.Count == 0)
                continue;
            // Three colours run out before four shapes do: the fourth button takes any colour
            // again and still differs by its shape.
            colour = colours.Count > 0 ? colours[Random.Range(0, colours.Count)] : (Colours)Random.Range(0, _allColoursLength);
            shape = shapes[Random.Range(0, shapes.Count)];
        }
    }

    static void Show(CUIButton button, string name, Shapes shape, Colours colour)
    {
        button.Text.Live?.SetValue(name);
        if ((button.Target ?? button.Get<WidgetGraphic>()) is not WidgetImage image)
            return;
        image.Texture = Assets.ByPath<Texture>("Sprites/" + shape);
        image.Color = colour switch
        {
            Colours.Black => Color.Black,
            Colours.Grey => new Color(0.6f, 0.6f, 0.6f, 1),
            _ => Color.White,
        };
    }

    protected virtual void SetLocalizedShapeQuestion(string shape) => Title = Localized("AGEGATE_SHAPE_" + shape);
}
