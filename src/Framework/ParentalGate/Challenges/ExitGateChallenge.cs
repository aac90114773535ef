/*
 * Shows pictures on T-shirt buttons and asks for one of them by name. Reset draws the pictures,
 * picks the right button, sets the question and passes both to telemetry; IsValidResponse judges
 * the tap and dims the shirts. The buttons have to be found before Reset can do anything, and a
 * single right answer needs at least as many known pictures as buttons.
 */
using Corvel.UI;

namespace Corvel.AgeGates;

/// <summary>The right one of several T-shirts has to be tapped before one leaves for another game.</summary>
public class ExitGateChallenge : PictureChallenge
{
    /// <summary>
    /// The names are also the texture names under Sprites/ExitGate/ and the ends of the
    /// localization keys, so renaming one means renaming those too.
    /// </summary>
    public enum ChallengeGraphic
    {
        Apple,
        Cloud,
        Flower,
        Heart,
        House,
        Leaf,
        Airplane,
        Star,
        Sun,
    }

    public const string Name = "ExitGate";
    const string NoAttempt = "NoAttempt";
    const float Dimmed = 0.3f;

    public readonly List<ExitGateShirtGraphic> ChallengeGraphics = [];
    /// <summary>
    /// Case doesn't matter: "heart" and "Heart" are one picture. "99" would parse as a number, but
    /// no member has that value, so it is dropped.
    /// </summary>
    public readonly IReadOnlyList<string> ConfiguredExitGateImages;

    public IReadOnlyList<CUIButton> ChallengeButtons => _buttons;

    /// <summary>These two are for scripts that play the game.</summary>
    internal string RightShirt => _buttons.Find(button => button.Text?.Value == _answer)?.Name ?? "";
    internal string WrongShirt => _buttons.Find(button => button.Text?.Value != _answer)?.Name ?? "";

    public ExitGateChallenge(AgeGateViewUi? ui, IReadOnlyList<string> images)
        : base(ui) => ConfiguredExitGateImages = images;

    /// <summary>Whoever asks for the gate: one more chance.</summary>
    public override int MaxRetryCount
    {
        // Whatever a caller sets is ignored: the first wrong shirt gives Retry, 1 < 2, and the
        // second Fail.
        get => 2;
        set { }
    }

    protected override void SetCommonUIActive(bool isActive)
    {
        base.SetCommonUIActive(isActive);
        AgeGateViewUi.Show(isActive, UI?.KeypadTShirt, UI?.ExitGateContent);
        // These are hidden while the shirts are shown, and come back with isActive false.
        AgeGateViewUi.Show(!isActive, UI?.BackgroundGrayscaleImage?.Owner, UI?.CloseButton?.Owner);
    }

    /// <summary>Names that no picture has are left out.</summary>
    List<ChallengeGraphic> Pictures =>
        [
            .. ConfiguredExitGateImages
                .Select(name =>
                    Enum.TryParse<ChallengeGraphic>(name, true, out var found) && Enum.IsDefined(found) ? (ChallengeGraphic?)found : null
                )
                .OfType<ChallengeGraphic>()
                .Distinct(),
        ];

    public override void Reset()
    {
        // The order of the tests matters: the AgeGateChallenge constructor calls Reset before
        // ConfiguredExitGateImages is set, and without buttons Pictures isn't read. Pictures
        // builds a new list each time, so the loop may remove from it.
        if (ChallengeButtons.Count == 0 || Pictures is not { Count: > 0 } pictures)
            return;
        ChallengeGraphics.Clear();
        List<string> shown = [];
        int correct = Random.Range(0, ChallengeButtons.Count);
        var picture = pictures[Random.Range(0, pictures.Count)];
        for (int i = 0; i < ChallengeButtons.Count; i++)
        {
            string name = picture.ToString();
            if (i == correct)
            {
                _answer = name;
                SetLocalizedChallengeGraphicQuestion(name);
            }
            // The label is what RightShirt and WrongShirt compare with _answer, so it is set even
            // if the texture is missing.
            ChallengeButtons[i].Text?.SetValue(name);
            if (
                ChallengeButtons[i].GetInChildren<ExitGateShirtGraphic>() is { } graphic
                && Assets.ByPath<Texture>("Sprites/ExitGate/" + name) is { } texture
            )
            {
                graphic.SetSprite(texture);
                ChallengeGraphics.Add(graphic);
                shown.Add(texture.Name);
            }
            // A used picture is taken out, so none comes twice until the list is empty; then the
            // last one repeats. Two pictures on three buttons give A, B, B.
            pictures.Remove(picture);
            if (pictures.Count > 0)
                picture = pictures[Random.Range(0, pictures.Count)];
        }
        Tell(string.Join(',', shown));
    }

    void Tell(string shown)
    {
        void Add(string answerKey, string imagesKey, string answer, string images)
        {
            AgeGateTelemetry.AddProperty(answerKey, answer);
            AgeGateTelemetry.AddProperty(imagesKey, images);
        }
        // Only the first two questions are reported. At the first, with AttemptsCount 0, the
        // second one's properties are filled with NoAttempt; after one wrong answer the count is 1
        // and the real values replace them.
        if (AttemptsCount > 1)
            return;
        bool isFirst = AttemptsCount == 0;
        if (isFirst)
            Add(AgeGateTelemetry.FirstAttemptCorrectAnswer, AgeGateTelemetry.FirstAttemptImagesShown, _answer, shown);
        Add(
            AgeGateTelemetry.SecondAttemptCorrectAnswer,
            AgeGateTelemetry.SecondAttemptImagesShown,
            isFirst ? NoAttempt : _answer,
            isFirst ? NoAttempt : shown
        );
    }

    public override bool IsValidResponse(string answer)
    {
        bool isRight = base.IsValidResponse(answer);
        if (!isRight && UI != null)
            UI.DoFailFeedback();
        // Done after right and wrong answers alike.
        foreach (var graphic in ChallengeGraphics)
            graphic.SetAlpha(Dimmed);
        return isRight;
    }

    protected virtual void SetLocalizedChallengeGraphicQuestion(string graphic) => Title = Localized("AGEGATE_TSHIRT_" + graphic);
}
