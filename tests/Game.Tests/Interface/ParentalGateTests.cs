/*
 * Opens age gates through an AgeGateBuilder and answers them by touch or typing, as a player
 * would. Open shows the gate and waits for its view, RightAnswer and WrongAnswer work out a reply
 * from the current challenge, and Answer enters it. The outcome is read from two records: heard,
 * filled by the builder's events, and logged, filled by telemetry. The builder serves a whole
 * test, so its parameters, flow action and subscriptions carry over from one Open to the next.
 */
using Corvel.AgeGates;
using Corvel.Analytics;
using Corvel.Game.Tests.Play;
using Corvel.Saving;
using Corvel.UI;

namespace Corvel.Game.Tests.Interface;

public sealed class ParentalGateTests : IDisposable, IEventHandler
{
    readonly CookingGame game = new();
    /// <summary>
    /// Keeps the order of events: the specific one comes first, then the result passed to Closed,
    /// as in "failed", "Failed". Tests that open a second gate clear it in between.
    /// </summary>
    readonly List<string> heard = [];
    readonly Dictionary<string, Dictionary<string, string>> logged = [];
    readonly AgeGateBuilder builder = new() { ForceBuilderChallengeType = true };

    public ParentalGateTests()
    {
        new SceneObject("Events").Add<CUIEventSystem>();
        CorvelTelemetry.AddEventHandler(this);
        builder.Succeeded += () => heard.Add("succeeded");
        builder.Failed += () => heard.Add("failed");
        builder.Cancelled += () => heard.Add("cancelled");
        builder.Closed += result => heard.Add(result.ToString());
    }

    public void Dispose() => game.Dispose();

    /// <summary>
    /// Keeps a copy of the parameters under the event's name, so a later event of that name
    /// replaces the earlier one.
    /// </summary>
    void IEventHandler.OnEventLogged(string name, Dictionary<string, string>? parameters, bool isWhitelisted) =>
        logged[name] = new(parameters ?? []);

    /// <summary>
    /// Looked up at each use, so a test that opens a second gate does not hold on to the first.
    /// </summary>
    static AgeGate Gate => SceneObject.FindFirst<AgeGate>()!;

    /// <summary>
    /// Only the Age type waits for the mixed audience view, so callers set builder.FlowAction to
    /// match before they open it.
    /// </summary>
    void Open(AgeGateChallengeType type)
    {
        builder.ChallengeType = type;
        builder.ShowAgeGate();
        game.Host.Play($"wait view {(type == AgeGateChallengeType.Age ? "MIXED_AUDIENCE_AGE_GATE" : "AGE_GATE")}");
    }

    /// <summary>On the screen: its digits, or the picture that the title asks for.</summary>
    static string RightAnswer(AgeGateChallenge challenge) =>
        challenge switch
        {
            IAnswerableChallenge answerable => answerable.Answer,
            BirthYearChallenge => "1990",
            _ => challenge.Title!.Split('_')[^1] is var name ? name[..1] + name[1..].ToLowerInvariant() : "",
        };

    /// <summary>
    /// Gives an answer of the right length that cannot be right, because its first digit differs:
    /// "12" becomes "22", and "42" becomes "11". Birth years have to be matched first, or "1990"
    /// would fall into the arm for a leading 1; they give the year of someone who turns 17 this
    /// year. For pictures it takes the first button whose text is longer than one character and is
    /// not the right one.
    /// </summary>
    static string WrongAnswer(AgeGateChallenge challenge) =>
        RightAnswer(challenge) switch
        {
            _ when challenge is BirthYearChallenge => (Time.LocalNow.Year - 17).ToString(),
            ['1', ..] right => new string('2', right.Length),
            [>= '0' and <= '9', ..] right => new string('1', right.Length),
            var right => SceneObject
                .FindAll<CUIButton>()
                .Select(b => b.Text?.Value)
                .First(text => text is { Length: > 1 } && text != right)!,
        };

    /// <summary>
    /// Digits go to the keys one by one. Any other answer is the text on a button, which is touched
    /// by its object name. The answer must not be empty, as its first character decides.
    /// </summary>
    void Answer(string answer)
    {
        if (char.IsDigit(answer[0]))
            foreach (char digit in answer)
                game.Host.Play($"touch Key{digit}");
        else
            game.Host.Play("touch " + SceneObject.FindAll<CUIButton>().First(b => b.Text?.Value == answer).Name);
    }

    [Theory]
    [InlineData(AgeGateChallengeType.Default)]
    [InlineData(AgeGateChallengeType.Multiplication)]
    [InlineData(AgeGateChallengeType.BirthYear)]
    [InlineData(AgeGateChallengeType.Shape)]
    [InlineData(AgeGateChallengeType.ShapeImage)]
    [InlineData(AgeGateChallengeType.ExitGate)]
    public void The_right_answer_opens_and_two_wrong_ones_do_not(AgeGateChallengeType type)
    {
        // Compared after the gate has closed: a gate must leave the shared random sequence where
        // it was, or it would change the game's later draws.
        var chance = Random.State;
        Open(type);
        Answer(WrongAnswer(Gate.Challenge!));
        Assert.Equal("AGEGATE_TRY", Gate.Labels!.UserInput);
        // The gate needs this pause after a wrong answer before the next one. The challenge is
        // then read anew, so the answer fits whatever is being asked by now.
        game.Host.Seconds(1.1f);
        Answer(RightAnswer(Gate.Challenge!));
        game.Host.Play("wait view START");
        Assert.Equal(["succeeded", "Success"], heard);
        Assert.Equal(chance, Random.State);
        // The wrong try counts as well, so success is logged as attempt 2.
        Assert.Equal(("2", "Succeed"), (logged["AttemptGate"]["attempts"], logged["AttemptGate"]["attempt_result"]));

        heard.Clear();
        Open(type);
        for (int i = 0; i < 2; i++)
        {
            Answer(WrongAnswer(Gate.Challenge!));
            game.Host.Seconds(1.1f);
        }
        game.Host.Play("wait view START");
        Assert.Equal(["failed", "Failed"], heard);
    }

    [Fact]
    public void Who_has_failed_is_not_asked_again()
    {
        builder.ChallengeParameters["AgeRange"] = 100;
        builder.ChallengeParameters["MinimumAge"] = 18;
        Open(AgeGateChallengeType.YearDropdownGate);
        // The dropdown is confirmed twice untouched. Choosing index 40 after that no longer helps:
        // the third confirmation still ends in failure.
        game.Host.Play("wait 0.6\ntouch YearsDone\nwait 1.2\ntouch YearsDone");
        SceneObject.FindFirst<CUIDropdown>()!.Index = 40;
        game.Host.Play("touch YearsDone\nwait view START within 5");
        Assert.Equal(["failed", "Failed"], heard);

        heard.Clear();
        builder.FlowAction = "GO_TO_MIXED_AUDIENCE_AGE_GATE";
        Open(AgeGateChallengeType.Age);
        // Enters 200, clears it and enters 9. The whole sequence must report failure just once.
        game.Host.Play(
            "wait 0.6\ntouch Key2\ntouch Key0\ntouch Key0\ntouch Ok\ntouch Clear\ntouch Key9\ntouch Ok\nwait view START within 5"
        );
        Assert.Equal(["failed", "Failed"], heard);
    }

    [Theory]
    [InlineData("touch Close")]
    [InlineData("touch 20,300")]
    public void Closing_it_opens_nothing(string how)
    {
        Open(AgeGateChallengeType.Default);
        // One digit is entered first, to show that a begun answer does not turn closing into a
        // failure. The gate is left by its button or by a touch at a bare screen position.
        game.Host.Play($"touch Key1\n{how}\nwait view START");
        Assert.Equal(["cancelled", "Cancelled"], heard);
        Assert.Equal("Cancelled", logged["AgeGate"]["result"]);
        Assert.True(Inputs.MultiTouch);
    }

    [Fact]
    public void A_message_that_comes_meanwhile_lies_in_front()
    {
        Open(AgeGateChallengeType.Default);
        Corvel.QZB.GenericFunctions.ShowMessageBox("MAIL_KEPT", "");
        // The confirm button can be reached only if the message lies over the gate; afterwards the
        // gate must still be there.
        game.Host.Play("wait view DIALOG_PROMPT\nwait 0.6\ntouch Confirm\nwait view AGE_GATE");
    }

    [Fact]
    public void Digits_can_be_typed_and_taken_back()
    {
        game.Host.BecomeDevelopmentBuild(); // elsewhere nothing is taken back
        Open(AgeGateChallengeType.Default);
        game.Host.Play("type \"12\"");
        Assert.Equal("12", Gate.Labels!.UserInput);
        // Two backspaces remove both digits. Were one left, the right answer typed next would be
        // spoiled.
        game.Host.Play("type \"\b\"\ntype \"\b\"\ntype value Gate AgeGate.Challenge.Answer\nwait view START");
        Assert.Equal("succeeded", heard[0]);
    }

    [Fact]
    public void Without_a_code_developers_stay_out()
    {
        Open(AgeGateChallengeType.AccessCode);
        // The gate is still up 1.5 s after the code was typed, so only closing it leads out, and
        // that counts as cancelled.
        game.Host.Play("type \"12345\"\nwait 1.5\nexpect view AGE_GATE\ntouch Close\nwait view START");
        Assert.Equal("cancelled", heard[0]);
    }

    [Fact]
    public void A_mixed_audience_tells_its_age()
    {
        builder.FlowAction = "GO_TO_MIXED_AUDIENCE_AGE_GATE";
        Open(AgeGateChallengeType.Age);
        // The face of the Ok key shows whether an age can be confirmed: its texture changes once
        // 42 is entered and returns to the same object after Clear.
        var check = ScriptFace("Ok/Face");
        var plain = check.Texture;
        game.Host.Play("touch Key4\ntouch Key2\nwait 0.1");
        Assert.NotSame(plain, check.Texture);
        game.Host.Play("touch Clear");
        Assert.Same(plain, check.Texture);
        game.Host.Play("touch Key3\ntouch Key1\ntouch Ok\nwait view START");
        // An age of 31 is saved as this year minus 31. The defaults 0 and false would fail here,
        // so both values must really have been saved.
        Assert.Equal(Time.LocalNow.Year - 31, SaveManager.Instance.Load("BIRTHYEAR", 0));
        Assert.True(SaveManager.Instance.Load("PASSED_MIXED_AUDIENCE_AGE_GATE", false));
        Assert.Equal("True", logged["AgeGate.UserType"]["result"]);
    }

    /// <summary>
    /// The path is relative to "Numbers/" under the keypad's object, and a missing child or image
    /// throws.
    /// </summary>
    static WidgetImage ScriptFace(string path) =>
        SceneObject.FindFirst<AgeGateKeypad>()!.Owner.Child("Numbers/" + path)!.Get<WidgetImage>()!;
}
