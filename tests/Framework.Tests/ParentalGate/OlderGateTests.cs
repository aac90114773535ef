/*
 * Drives the older, scene-built age gates from end to end. Open builds a Home and a Gate scene,
 * starts the flow on Home, asks AgeGateBuilder for a gate and returns once Gate is the current
 * view. A test then works the scene's own keys, and Ends waits until the flow is back on Home and
 * compares what the builder's Closed event reported. Open has to come first, as Press and Ends
 * rely on the keypad and flow it sets up.
 */
using Corvel.AgeGates;
using Corvel.AgeGates.Legacy.UI;
using Corvel.AgeGates.Legacy.Views;
using Corvel.Flow;
using Corvel.TouchInput;
using Corvel.UI.Components;

namespace Corvel.Framework.Tests.ParentalGate;

/// <summary>Gates made of the scene's own buttons.</summary>
public sealed class OlderGateTests : IDisposable
{
    readonly TestHost host = new();
    readonly List<AgeGateChallengeResult> heard = [];

    public void Dispose() => host.Dispose();

    static UIButton Button(SceneObject root, int number)
    {
        var thing = new SceneObject("Key" + number, root);
        thing.Add<BoxShape>();
        var button = thing.Add<UIButton>();
        button.UIButtonID = number;
        return button;
    }

    static SceneText Text(SceneObject root, string name) => new SceneObject(name, root).Add<SceneText>();

    /// <summary>
    /// The setUp action runs while the Gate scene is being built, so a test can change the view
    /// before the gate is asked for.
    /// </summary>
    void Open<T>(Action<T>? setUp = null)
        where T : NumberAgeGateView
    {
        TouchManager.PrewarmInstance();
        var flow = FlowManager.Instance;
        host.AddScene("Home", root => root.Add<View>());
        host.AddScene("Gate", root =>
        {
            var view = root.Add<T>();
            view.CodeText = Text(root, "Code");
            view.InputText = Text(root, "Input");
            setUp?.Invoke(view);
            view.CloseButton = Button(root, -1);
            // The empty first slot shifts the keys by one: digit 0 sits at index 1 and digit 9 at
            // index 10, which is why Press adds 1 and turns '7' into index 8.
            view.NumberPadButtons = [null, .. Enumerable.Range(0, 10).Select(number => Button(root, number))];
        });
        flow.Views["Home"] = new ViewNode("Home", "Home");
        flow.Views["Gate"] = new ViewNode("Gate", "Gate");
        foreach (string action in (string[])["SUCCESS", "CLOSE"])
            flow.FlowActions[action] = new ActionNode(action, "");
        flow.FlowActions["GO_TO_AGE_GATE"] = new ActionNode("GO_TO_AGE_GATE", "Gate", popup: true);
        flow.Launch("", "", "Home");
        Assert.True(host.Until(() => !flow.IsBusy));
        var builder = new AgeGateBuilder();
        builder.Closed += heard.Add;
        builder.ShowAgeGate();
        Assert.True(host.Until(() => flow.CurrentView?.Key == "Gate" && !flow.IsBusy));
    }

    static LegacyAgeGateKeypad Keys => SceneObject.FindFirst<LegacyAgeGateKeypad>()!;

    void Press(string digits)
    {
        foreach (char digit in digits)
            Keys.PressButton(digit - '0' + 1);
    }

    void Ends(AgeGateChallengeResult result)
    {
        Assert.True(host.Until(() => FlowManager.Instance.CurrentView?.Key == "Home"));
        // Comparing the whole list also fails a gate that reports its end twice.
        Assert.Equal([result], heard);
    }

    [Fact]
    public void A_product_is_typed_with_the_scenes_keys()
    {
        Open<MultiplicationAgeGateView>();
        var gate = SceneObject.FindFirst<AgeGate>()!;
        string answer = ((IAnswerableChallenge)gate.Challenge!).Answer;
        Assert.Equal(gate.Challenge.Prompt, SceneObject.Find("Code")!.Get<SceneText>()!.Text);
        Press(answer[..1]);
        // None of these three types anything: -1 lies before the array, 0 is its empty slot and 11
        // is one past the last key.
        Keys.PressButton(-1);
        Keys.PressButton(0);
        Keys.PressButton(11);
        Assert.Equal(answer[..1], gate.Labels!.UserInput);
        Keys.IsInteractable = false;
        Press(answer[1..]);
        Assert.Equal(answer[..1], gate.Labels.UserInput);
        Keys.IsInteractable = true;
        // Switching the keypad off and on must keep what was typed, because only the remaining
        // digits follow.
        Keys.Enabled = false;
        Keys.Enabled = true;
        Press(answer[1..]);
        Ends(AgeGateChallengeResult.Success);
    }

    [Fact]
    public void A_sequence_is_as_long_as_its_scene_says()
    {
        Open<SequenceAgeGateView>(view => view.InputLength = 6);
        Assert.Equal(6, ((IAnswerableChallenge)SceneObject.FindFirst<AgeGate>()!.Challenge!).Answer.Length);
        // Button names its objects after their number, so Key-1 is the close button that Open made
        // with -1.
        SceneObject.Find("Key-1")!.Get<UIButton>()!.OnButtonFire();
        Ends(AgeGateChallengeResult.Cancelled);
    }
}
