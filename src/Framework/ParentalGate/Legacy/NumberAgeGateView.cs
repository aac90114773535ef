/*
 * Equips a scene-built gate with digit keys and texts, taken from its public fields, for the
 * derived views that choose the question.
 */
using Corvel.AgeGates.Legacy.UI;
using Corvel.UI.Components;

namespace Corvel.AgeGates.Legacy.Views;

/// <summary>Answered with digits.</summary>
public abstract class NumberAgeGateView : AgeGateView
{
    public SceneText? CodeText;
    public SceneText? InputText;
    public UIButton?[] NumberPadButtons = [];

    protected override void OnWake()
    {
        // Keypad and labels must exist before base.OnWake, where the gate looks for them.
        Owner.Add<LegacyAgeGateKeypad>().SetButtons(NumberPadButtons);
        var labels = Owner.Add<LegacyAgeGateLabels>();
        labels.ChallengePromptText = CodeText;
        labels.UserInputText = InputText;
        base.OnWake();
    }
}
