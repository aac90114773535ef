using Corvel.UI;

namespace Corvel.AgeGates;

/// <summary>One of several shapes has to be tapped.</summary>
public class ShapeChallenge : AgeGateChallenge, IAnswerableChallenge
{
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

    public readonly List<CUIButton> ShapeButtons = [];

    public ShapeChallenge(AgeGateViewUi? ui, Dictionary<string, object?>? parameters)
        : base(ui)
    {
        SetGateType(Name);
        MoveToLayer(ui, parameters);
    }

    public string Answer { get; private set; } = "";

    public override void EnableUI()
    {
        SetCommonUIActive(true);
        UI?.LowerBackground();
        FindButtons();
    }

    public override void DisableUI() => SetCommonUIActive(false);

    protected void FindButtons()
    {
        ShapeButtons.Clear();
        if (UI != null)
            ShapeButtons.AddRange(UI.ActiveButtons);
    }

    protected void SetCommonUIActive(bool isActive)
    {
        AgeGateViewUi.Show(isActive, UI?.KeypadShapes);
        AgeGateViewUi.Show(
            !isActive,
            UI?.ChallengePromptText,
            UI?.UserInputField,
            UI?.KeypadNumbers,
            UI?.InputLayout,
            UI?.TopSectionBackground?.Owner
        );
    }

    public override void Reset()
    {
        if (ShapeButtons is not { Count: > 0 })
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
                Answer = name;
                SetLocalizedShapeQuestion(name);
            }
            Show(ShapeButtons[i], name, shape, colour);
            shapes.Remove(shape);
            colours.Remove(colour);
            if (shapes.Count == 0)
                continue;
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

    public override void Attempt(string answer, Action<AgeGateChallengeResponse> onResponse)
    {
        if (Answer.Length > 0 && answer.Length > 0)
            base.Attempt(answer, onResponse);
    }

    public override bool IsValidResponse(string answer) => answer == Answer;

    protected virtual void SetLocalizedShapeQuestion(string shape) => Title = Localized("AGEGATE_SHAPE_" + shape);
}
