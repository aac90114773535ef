/*
 * Tests easing and object interpolation, colour helpers, a material ramp, and the animator that
 * plays clips by name from a state graph. Animator() writes clips and a graph as XML into the
 * host's data folder, adds that folder as an asset root and returns the running character. The
 * override tests write further documents there, add the root again and start the keys before they
 * refer to anything by name. Time moves through the host's frames and seconds, so clip lengths and
 * waiting times have to be read together.
 */
using Corvel.Animations;
using Corvel.Animations.Behaviours;
using Corvel.Animations.Events;
using Corvel.Animations.Interpolation;
using Corvel.Animations.Overrides;
using Corvel.Colors;

namespace Corvel.Framework.Tests.Media;

/// <summary>
/// Notes entries and exits of a state; the other hooks are empty because their calls are not
/// counted. The Cat template below names this type in its XML, so renaming it breaks that test.
/// </summary>
public sealed class StateListener : AnimatorStateEventHandler
{
    public readonly List<string> Heard = [];

    protected override void OnStateEntered(IAnimatorBehaviour sender, IAnimatorStateEventArgs args) => Heard.Add("in");

    protected override void OnStateExited(IAnimatorBehaviour sender, IAnimatorStateEventArgs args) => Heard.Add("out");

    protected override void OnStateIK(IAnimatorBehaviour sender, IAnimatorStateEventArgs args) { }

    protected override void OnStateMoved(IAnimatorBehaviour sender, IAnimatorStateEventArgs args) { }

    protected override void OnStateUpdated(IAnimatorBehaviour sender, IAnimatorStateEventArgs args) { }

    protected override void OnStateMachineEntered(IAnimatorBehaviour sender, IAnimatorStateMachineEventArgs args) { }

    protected override void OnStateMachineExited(IAnimatorBehaviour sender, IAnimatorStateMachineEventArgs args) { }
}

public sealed class AnimatorTests : IDisposable
{
    readonly TestHost host = new();

    public void Dispose() => host.Dispose();

    /// <summary>
    /// The share of time is now / 2. For 0.5 that is 0.25: Expo expects 0.25 squared = 0.0625, and
    /// QuadEaseOut expects 1 - 0.75 squared = 0.4375. Halfway, Cubique expects 0.5 cubed = 0.125.
    /// Linear at 3 is past the end and stays at 1.
    /// </summary>
    [Theory]
    [InlineData(InterpolationEaseInOutType.Quad, 1, 0.5f)]
    [InlineData(InterpolationEaseInOutType.Expo, 0.5f, 0.0625f)]
    [InlineData(InterpolationEaseInOutType.Cubique, 1, 0.125f)]
    [InlineData(InterpolationEaseInOutType.QuadEaseOut, 0.5f, 0.4375f)]
    [InlineData(InterpolationEaseInOutType.Linear, 3, 1)]
    public void Eased_shares(InterpolationEaseInOutType type, float now, float share) =>
        Assert.Equal(share, InterpolationAnimation.GetInterpolationRatio(0, 2, now, type), 5);

    [Fact]
    public void An_interpolation_takes_the_short_way_and_tells_when_it_is_there()
    {
        // With one argument the angle is wrapped into one turn: -90 becomes 270 and 720 becomes 0.
        // With two, the first is moved by a full turn to lie near the second, so 350 becomes -10
        // beside 10, and 10 becomes 370 beside 350.
        Assert.Equal(
            (270f, -10f, 370f, 0f),
            (
                InterpolationAnimation.GetUniversalAngle(-90),
                InterpolationAnimation.GetUniversalAngle(350, 10),
                InterpolationAnimation.GetUniversalAngle(10, 350),
                InterpolationAnimation.GetUniversalAngle(720)
            )
        );
        var thing = new SceneObject("Thing");
        int done = 0;
        // Builds a linear move to x 10 without starting it. The callback counts completions, which
        // lets the test tell an end from a stop.
        InterpolationAnimation Move(float seconds) =>
            InterpolationAnimation.InterpolateObject(
                thing,
                new Vector3(10, 0),
                Vector3.Zero,
                Vector3.One,
                seconds,
                InterpolationEaseInOutType.Linear,
                _ => done++
            );
        Move(0.5f).StartAnimation();
        host.Seconds(0.25f);
        Assert.InRange(thing.Transform.LocalPosition.X, 4, 5.5f);
        // About 0.25 seconds are left here. A whole second of pause must not use them up, and 0.4
        // seconds after the resume are enough to finish.
        PauseManager.Instance.Pause();
        host.Seconds(1);
        Assert.Equal(0, done);
        PauseManager.Instance.Resume();
        host.Seconds(0.4f);
        // Besides the single callback and the exact goal, the object must have no children, so the
        // animation leaves no helper object under it.
        Assert.Equal((1, 10f, 0), (done, thing.Transform.LocalPosition.X, thing.Children.Count));
        thing.Transform.LocalPosition = default;
        var stopped = Move(1);
        stopped.StartAnimation();
        host.Seconds(0.5f);
        // Stopped halfway with false: the object stays near x 5 instead of jumping to the goal,
        // and the completion is not reported, so done keeps its 1.
        stopped.StopAnimation(false);
        host.Seconds(1);
        Assert.Equal(1, done);
        Assert.InRange(thing.Transform.LocalPosition.X, 4, 6);
    }

    [Fact]
    public void Colours()
    {
        var c = new Color(0.2f, 0.6f, 0.4f, 0.5f);
        Assert.True(c.Darken(0) == c);
        // Full darkening and lightening end in black and white but keep the alpha of 0.5.
        Assert.True(c.Darken(1) == new Color(0, 0, 0, 0.5f) && c.Lighten(1) == new Color(1, 1, 1, 0.5f));
        // 0.5 * 255 is 127.5 and is cut to 127, hence 7F and not 80. The alpha is not part of the
        // text.
        Assert.Equal("FF007F", new Color(1, 0, 0.5f, 0.2f).ToHex());
        // The average is taken over the hue: red is 0 and blue is 240 degrees, so the middle is
        // 120, green. The shorter way round the circle would give magenta.
        Assert.True(HSLUtility.AverageColor(Color.Red, Color.Blue, 0.5f) == Color.Green);
        Assert.True(Color.White.Parse("RGBA(0.1, 0.2, 0.3, 1)") == new Color(0.1f, 0.2f, 0.3f));
        // The host is told before the call that a message about FromHex is expected. Five digits
        // make no colour, and the result has alpha 0.
        host.Expect("FromHex");
        Assert.Equal(0, Colors.ColorExtensions.FromHex("12345").A);
    }

    /// <summary>
    /// Adding or enabling the ramp swaps the shared material immediately, without a frame in
    /// between. Disabling it must give back the very same instance, not an equal copy, hence Same.
    /// </summary>
    [Fact]
    public void A_ramp_comes_back_with_its_thing()
    {
        var painter = new SceneObject("Sauce").Add<MeshPainter>();
        var plain = painter.SharedMaterial = new Material();
        var ramp = painter.Owner.Add<DynamicColorRamp>();
        Assert.NotSame(plain, painter.SharedMaterial);
        ramp.Enabled = false;
        Assert.Same(plain, painter.SharedMaterial);
        ramp.Enabled = true;
        Assert.NotSame(plain, painter.SharedMaterial);
    }

    /// <summary>
    /// Each trigger has the name of its state, and the transitions have no "from", unlike those of
    /// the Cat graph further down. Custom000 is the one state that can take a clip from outside the
    /// graph. The tests rely on these names and on the order of the four states.
    /// </summary>
    const string Graph = """
        <states>
          <float name="__Speed__" value="1"/><trigger name="Walk"/><trigger name="Jump"/><trigger name="Idle"/><trigger name="Custom000"/>
          <layer name="Base">
            <state name="Idle" clip="Idle" speed="__Speed__"/><state name="Walk" clip="Walk" speed="__Speed__"/><state name="Jump" clip="Jump" speed="__Speed__"/><state name="Custom000" clip="Custom000"/>
            <go to="Idle" when="Idle"/><go to="Walk" when="Walk"/><go to="Jump" when="Jump"/><go to="Custom000" when="Custom000"/>
          </layer>
        </states>
        """;

    /// <summary>
    /// Each clip calls OnAnimationClipStart at 0 and OnAnimationClipEnd at its own length. Extra
    /// has a clip but no state, which makes it fit for the slot and for exchanges. The files are
    /// written before the root is added, and the character is activated last, when its graph and
    /// its default animation are set.
    /// </summary>
    CorvelAnimator Animator()
    {
        string folder = Path.Combine(host.DataFolder, "a");
        Directory.CreateDirectory(folder);
        foreach (var (name, length) in new[] { ("Idle", "1"), ("Walk", "0.5"), ("Jump", "0.25"), ("Custom000", "1"), ("Extra", "0.5") })
            File.WriteAllText(
                $"{folder}/{name}.clip.xml",
                $"""<clip length="{length}"><event time="0" call="OnAnimationClipStart"/><event time="{length}" call="OnAnimationClipEnd"/></clip>"""
            );
        File.WriteAllText(folder + "/Graph.states.xml", Graph);
        Assets.AddRoot(folder);
        var character = new SceneObject("Character") { Active = false };
        new SceneObject("Root", character);
        character.Add<StatePlayer>().Graph = Assets.ByPath<StateGraph>("Graph");
        var animator = character.Add<CorvelAnimator>();
        animator.DefaultAnimations = [Assets.ByPath<Clip>("Idle")!];
        character.Active = true;
        return animator;
    }

    [Fact]
    public void Animations_play_by_name_with_a_queue_and_idle_ones_behind()
    {
        var animator = Animator();
        List<string> ended = [];
        // The values of the dictionary are plain objects, so the callback needs the cast to become
        // a delegate. It receives the name of the clip that ended.
        Dictionary<AnimationParameters, object?> With(bool queue) =>
            new() { [AnimationParameters.Queue] = queue, [AnimationParameters.ClipEndedCallback] = (Action<string>)ended.Add };
        host.Frames(2);
        Assert.True(animator.IsPlaying("Idle"));
        animator.Play("Jump", With(false));
        animator.Play("Walk", With(true));
        host.Frames(3);
        Assert.True(animator.IsPlaying("Jump"));
        // Jump lasts 0.25 seconds and Walk 0.5, so after about 0.4 seconds the first has ended and
        // the queued one is under way.
        host.Seconds(0.4f);
        Assert.Equal(("Jump", true), (string.Join(' ', ended), animator.IsPlaying("Walk")));
        animator.Play("Jump", With(true)); // long after the other has begun
        host.Frames(3);
        Assert.True(animator.IsPlaying("Walk"));
        host.Seconds(0.9f);
        Assert.Equal(("Jump Walk Jump", true), (string.Join(' ', ended), animator.IsPlaying("Idle")));
        ended.Clear();
        // Begins Walk from inside the end callback of Jump. The return to Idle must not override
        // what the callback started. Jump does not show up in ended, because this callback does
        // not add to it.
        animator.Play(
            "Jump",
            new() { [AnimationParameters.ClipEndedCallback] = (Action<string>)(_ => animator.Play("Walk", With(false))) }
        );
        host.Seconds(0.4f);
        Assert.True(animator.IsPlaying("Walk"));
        host.Seconds(0.5f);
        Assert.Equal(("Walk", true), (string.Join(' ', ended), animator.IsPlaying("Idle")));
        // Extra lasts 0.5 seconds and is looped in the state Custom000. The checks at about 0.4,
        // 0.8 and 1.2 seconds go past its end twice, so an animator that fell back to Idle would
        // be noticed.
        animator.PlayAnimationClip(Assets.ByPath<Clip>("Extra"), new() { [AnimationParameters.WrapMode] = ClipWrap.Loop }, true);
        for (int i = 0; i < 3; i++)
        {
            host.Seconds(0.4f);
            Assert.True(animator.IsPlaying("Custom000"));
        }
        // The graph has a single such state and Extra occupies it, so a second clip finds no room
        // and a message about slots is logged.
        animator.AddAnimationClip(Assets.ByPath<Clip>("Walk"));
        Assert.Contains(host.Lines, l => l.Text.Contains("slots"));
    }

    [Fact]
    public void Only_what_was_put_on_is_taken_off()
    {
        var player = Animator().InternalAnimator!;
        var before = player.Graph;
        foreach (string name in (string[])["Coat", "Hat"])
            File.WriteAllText(
                $"{host.DataFolder}/a/{name}.states.xml",
                "<states><layer name=\"Base\"><state name=\"Walk\" clip=\"Walk\"/></layer></states>"
            );
        // The references below find their graphs by key, so the folder with the new files is added
        // again, the keys are started and two frames pass before the first push.
        Assets.AddRoot(host.DataFolder + "/a", true);
        Assets.StartKeys();
        host.Frames(2);
        var clothes = player.Owner.Add<AnimatorControllerOverrides>();
        clothes.Animator = player;
        clothes.PushOverrides(new RuntimeAnimatorControllerReference("Coat"));
        host.Frames(2);
        clothes.PushOverrides(new RuntimeAnimatorControllerReference("Hat"));
        // Hat is taken off before its graph has loaded. When the load finishes, it must not be
        // applied, and the pop must not remove Coat in its place.
        clothes.PopOverrides(); // before it is there
        host.Frames(2);
        Assert.Equal("Coat", player.Graph!.Name);
        // No document has this name. The push still counts as one level, so the pop that follows
        // removes it and leaves Coat on.
        clothes.PushOverrides(new RuntimeAnimatorControllerReference("Lost"));
        host.Frames(2);
        clothes.PopOverrides();
        Assert.Equal("Coat", player.Graph.Name);
        clothes.Clear();
        Assert.Same(before, player.Graph);

        // Loads Hat in advance, so that it is ready before Coat, which is pushed first. The order
        // of the pushes decides, not the order of loading: Hat is on top and Coat appears after
        // the pop.
        var hat = new RuntimeAnimatorControllerReference("Hat");
        hat.Load<StateGraph>();
        host.Frames(2);
        clothes.PushOverrides(new RuntimeAnimatorControllerReference("Coat"));
        clothes.PushOverrides(hat); // it is there before the coat
        host.Frames(2);
        Assert.Equal("Hat", player.Graph.Name);
        clothes.PopOverrides();
        Assert.Equal("Coat", player.Graph.Name);
    }

    [Fact]
    public void Clips_are_exchanged_by_documents()
    {
        var player = Animator().InternalAnimator!;
        // Writes a pair of documents: one that exchanges a single clip of Graph for Extra, and an
        // asset that points to it and says whether it adds to earlier exchanges.
        void Write(string name, string clip, bool isAdditive)
        {
            File.WriteAllText(
                $"{host.DataFolder}/a/{name}Clips.states.xml",
                $"<states of=\"Graph\"><clip name=\"{clip}\" as=\"Extra\"/></states>"
            );
            File.WriteAllText(
                $"{host.DataFolder}/a/{name}.asset.xml",
                $"<AnimatorClipOverridesAsset _controller=\"{name}Clips\" _isAdditive=\"{isAdditive}\"/>"
            );
        }
        Write("Tired", "Walk", false);
        Write("Glad", "Jump", true);
        Assets.AddRoot(host.DataFolder + "/a", true);
        Assets.StartKeys();
        host.Frames(2);
        var moods = player.Owner.Add<AnimatorClipOverrides>();
        moods.Animator = player;
        // Lists the clip behind each state in graph order, so an exchange shows as a changed word
        // at a fixed place.
        string Now() => string.Join(' ', player.Graph!.Layers[0].States.Select(s => player.Graph.ClipOf(s)!.Name));
        List<string> seen = [];
        foreach (string name in (string[])["Tired", "Glad"])
        {
            moods.PushOverrides(new AnimatorClipOverridesAssetReference(name));
            host.Frames(2);
            seen.Add(Now());
        }
        moods.Clear();
        // Tired replaces Walk. Glad is additive, so it replaces Jump and leaves the exchange of
        // Tired standing. Clear brings back the clips of the graph.
        Assert.Equal(["Idle Extra Jump Custom000", "Idle Extra Extra Custom000", "Idle Walk Jump Custom000"], [.. seen, Now()]);
    }

    [Fact]
    public void What_hangs_on_a_state_works_without_code()
    {
        string folder = host.DataFolder + "/b";
        Directory.CreateDirectory(folder);
        File.WriteAllText(folder + "/Rest.clip.xml", """<clip length="1" wrap="Loop"/>""");
        File.WriteAllText(folder + "/Nod.clip.xml", """<clip length="0.2"/>""");
        string[] events = ["Left", "Right", "Up", "Half", "Round", "Settled", "Leaving"];
        foreach (string name in events)
            File.WriteAllText($"{folder}/{name}.asset.xml", "<ScriptableAnimatorStateEvent/>");
        // Rest loops once a second and is left about every 4 seconds. Half comes at 0.5 in every
        // second round, so at 0.5 and 2.5 seconds. Round comes at 0.99 in every fourth, so once,
        // since the next would be at 4.99. This gives the sequence Settled, Half, Round, Half,
        // Leaving that is expected below.
        File.WriteAllText(
            folder + "/Cat.states.xml",
            """
            <states><int name="Look"/><trigger name="Nod"/><trigger name="Lost"/>
              <layer name="Base">
                <state name="Rest" clip="Rest">
                  <AnimatorStateEventInvoker _id="REST" _flags="OnStateEnter OnStateExit OnStateTransitionInEnded OnStateTransitionOutStarted"
                    _stateTransitionInEndedEvent="Settled" _stateTransitionOutStartedEvent="Leaving"/>
                  <AnimatorMoment _normalizedTime="0.5" _iterationInterval="2" _event="Half"/>
                  <AnimatorMoment _normalizedTime="0.99" _iterationInterval="4" _event="Round"/>
                  <IntParameterRandomizer _flags="OnStateUpdate" _minValue="1" _maxValue="3" _isConsecutiveRepeatValid="false"><_parameter _name="Look"/></IntParameterRandomizer>
                  <RandomScriptableEventInvoker _flags="OnStateExit" _events="Left; Right; Up"/>
                </state>
                <state name="Nod" clip="Nod"><ResetTriggerModifier _flags="OnStateEnter" _resetAllTriggers="true"/></state>
                <go from="Rest" to="Nod" when="Nod" fade="0.1"/><go from="Nod" to="Rest" at="1" fade="0.1"/>
              </layer></states>
            """
        );
        // The listener asks for "rest" while the graph says "REST", so the match has to ignore
        // case. Equal interval limits of 4 take the chance out of the trigger.
        File.WriteAllText(
            folder + "/Cat.template.xml",
            """
            <object name="Cat"><StatePlayer Graph="Cat"/><StateListener _animator="#" _behaviourID="rest" _flags="OnStateEnter OnStateExit"/>
              <PeriodicTrigger _interval="4" _minInterval="4" _maxInterval="4"><_animators _items="#"/><_parameter _name="Nod"/></PeriodicTrigger></object>
            """
        );
        Assets.AddRoot(folder);
        List<string> heard = [];
        // Subscribes before the cat is copied, so that its first events are not missed.
        foreach (string name in events)
            Assets.ByPath<ScriptableAnimatorStateEvent>(name)!.Invoked += _ => heard.Add(name);
        var cat = EngineObject.Copy(Assets.ByPath<SceneObject>("Cat")!).Get<StatePlayer>()!;
        var listener = cat.Get<StateListener>()!;
        // No transition uses this trigger, so it would stay set. It is cleared when Nod is entered
        // and resets all triggers, which is checked at the end.
        cat.SetTrigger("Lost");
        // 0 lies outside the range of 1 to 3, so the first draw passes whatever it is. After that
        // each frame must bring a different value from the one before.
        float last = 0;
        for (int i = 0; i < 60; i++)
        {
            host.Frame();
            float look = cat.GetFloat("Look");
            Assert.True(look is 1 or 2 or 3 && look != last);
            last = look;
        }
        // Switching off, setting the animator and switching on again must leave one subscription.
        // A second one would double the entries in Heard.
        listener.Enabled = false;
        listener.Animator = cat;
        listener.Enabled = true;
        host.Seconds(12);
        Assert.Equal("in out in out in out in", string.Join(' ', listener.Heard));
        Assert.False(cat.GetFlag("Lost"));
        // Three exits must use each of the three events once, in any order. Sorting removes the
        // chance here, and the question marks do the same in the full sequence below.
        Assert.Equal(["Left", "Right", "Up"], heard.Where(h => h is "Left" or "Right" or "Up").Order());
        Assert.Equal(
            "Settled Half Round Half Leaving ? Settled Half Round Half Leaving ? Settled Half Round Half Leaving ? Settled Half",
            string.Join(' ', heard.Select(h => h is "Left" or "Right" or "Up" ? "?" : h))
        );
    }
}
