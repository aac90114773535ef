/*
 * Runs transitions and a UI element on a TestHost whose clock moves when a test calls Seconds.
 * Each test authors its assets, subscribes before starting them, then compares both the value
 * reached and the ordered list of events heard. That list keeps growing through a test, so every
 * later expectation includes the earlier runs.
 */
using Corvel.UI;

namespace Corvel.Framework.Tests.Interface;

public sealed class ElementTests : IDisposable
{
    readonly TestHost host = new();

    public void Dispose() => host.Dispose();

    /// <summary>
    /// Writes the named fields through TestHost.Author after creation, so a field left out of the
    /// list keeps the asset's own default.
    /// </summary>
    static T Made<T>(float duration, params (string Name, object Value)[] fields)
        where T : TransitionAsset
    {
        var asset = DataAsset.Create<T>();
        asset.Duration = duration;
        foreach (var (name, value) in fields)
            TestHost.Author(asset, name, value);
        return asset;
    }

    /// <summary>
    /// Hands back the live list, not a snapshot: the handlers go on adding to it after this
    /// returns.
    /// </summary>
    static List<string> Heard(ITransition t)
    {
        List<string> heard = [];
        t.Started += _ => heard.Add("started");
        t.Completed += _ => heard.Add("completed");
        t.Stopped += _ => heard.Add("stopped");
        return heard;
    }

    [Theory]
    [InlineData(true, 10, 120)]
    [InlineData(false, 0, 100)]
    public void Moves_rectangles_by_their_anchors(bool isRelative, float x, float y)
    {
        var parent = new SceneObject("Parent").Add<WidgetRect>();
        var rect = new SceneObject("Child", parent.Owner).Add<WidgetRect>();
        rect.AnchorMin = rect.AnchorMax = Vector2.Zero;
        rect.AnchoredPosition = new Vector3(10, 20);
        // From (10, 20), a relative target of (0, 100) ends at (10, 120), while an absolute one
        // ends at (0, 100).
        var move = Made<MoveTransitionAsset>(0.5f, ("_isRelative", isRelative), ("_target", new Vector3(0, 100)));
        move.Subject = rect;
        var heard = Heard(move);
        move.StartTransition();
        host.Seconds(0.25f);
        // Stopping freezes the rectangle where it is, and another second must not move it.
        move.StopTransition();
        var halfway = rect.AnchoredPosition;
        host.Seconds(1);
        Assert.Equal(halfway, rect.AnchoredPosition);
        Assert.Equal(["started", "stopped"], heard);
        rect.AnchoredPosition = new Vector3(10, 20);
        move.StartTransition();
        host.Seconds(0.25f);
        // Starting again midway raises a second "started" without a "stopped". The relative case
        // must still end at 120, so the end is not measured from the halfway point.
        move.StartTransition();
        host.Seconds(1);
        Assert.Equal(new Vector3(x, y), rect.AnchoredPosition);
        Assert.Equal(["started", "stopped", "started", "started", "completed"], heard);
        rect.AnchoredPosition = new Vector3(10, 20);
        move.StartTransition();
        // Completing reaches the end at once, with no frame run in between.
        move.CompleteTransition();
        Assert.Equal(new Vector3(x, y), rect.AnchoredPosition);
        Assert.Equal("completed", heard[^1]);
    }

    [Fact]
    public void Pulses_end_at_the_first_size()
    {
        var pulse = Made<PulseTransitionAsset>(0.25f, ("_target", new Vector3(2, 2, 2)), ("_pulseCount", 2), ("_pulseInterval", 0.5f));
        var subject = new SceneObject("Subject").Transform;
        pulse.Subject = subject;
        var heard = Heard(pulse);
        pulse.StartTransition();
        host.Seconds(0.2f);
        Assert.InRange(subject.LocalScale.X, 1.3f, 2);
        pulse.StopTransition();
        Assert.Equal(Vector3.One, subject.LocalScale);
        pulse.StartTransition();
        host.Seconds(0.2f);
        // Drops the "started" of the run that is about to be restarted, so the lists below hold
        // one entry for the two starts.
        heard.RemoveAt(heard.Count - 1);
        pulse.StartTransition();
        host.Seconds(1.9f);
        Assert.Equal(["started", "completed", "stopped", "started"], heard);
        // Completion must fall between 1.9 and 2.1 seconds after the restart.
        host.Seconds(0.2f);
        Assert.Equal(["started", "completed", "stopped", "started", "completed"], heard);
        Assert.Equal(Vector3.One, subject.LocalScale);
    }

    [Fact]
    public void Elements_remember_what_was_asked_before_they_woke()
    {
        var holder = new SceneObject("Element") { Active = false };
        var element = holder.Add<UIElementBehaviour>();
        TestHost.Author(element, "_showTransition", Made<ScaleTransitionAsset>(0.1f, ("_target", Vector3.One)));
        TestHost.Author(element, "_hideTransition", Made<ScaleTransitionAsset>(0.1f));
        List<string> heard = [];
        element.ShowTransitionStarted += () => heard.Add("showing");
        element.HideTransitionStarted += () => heard.Add("hiding");
        element.Shown += _ => heard.Add("shown");
        element.Hidden += _ => heard.Add("hidden");
        // Both requests arrive while the holder is inactive. Once it wakes, the hide starts first
        // and the show follows and finishes, so the element ends at full scale.
        element.Show();
        element.Hide();
        holder.Active = true;
        host.Seconds(0.5f);
        Assert.Equal(["hiding", "showing", "shown"], heard);
        Assert.Equal(Vector3.One, element.Transform.LocalScale);
        element.Hide();
        host.Seconds(0.5f);
        Assert.Equal(Vector3.Zero, element.Transform.LocalScale);
        Assert.Equal("hidden", heard[^1]);
    }
}
