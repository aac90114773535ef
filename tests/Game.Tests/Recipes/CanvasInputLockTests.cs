/*
 * Two locks set under the keys "A" and "B" must both be released before widgets receive fingers
 * again, so freeing "A" alone leaves WidgetEvents off; the handler needs a WidgetEvents in the
 * scene first, or its constructor throws.
 */
using Corvel.QZB.Inputs;
using Corvel.QZB.Inputs.Handlers;

namespace Corvel.Game.Tests.Recipes;

public sealed class CanvasInputLockTests : IDisposable
{
    readonly TestHost host = new();

    public void Dispose() => host.Dispose();

    [Fact]
    public void Widgets_take_fingers_again_when_the_last_lock_is_gone()
    {
        Assert.Equal("eventSystem", Assert.Throws<ArgumentNullException>(() => new EventSystemInputHandler()).ParamName);
        new SceneObject("Events").Add<WidgetEvents>();
        var input = new InputService();
        input.AddHandler(new EventSystemInputHandler());
        input.SetInputEnabled(false, "A");
        input.SetInputEnabled(false, "B");
        input.SetInputEnabled(true, "A");
        Assert.False(WidgetEvents.IsDelivering);
        input.SetInputEnabled(true, "B");
        Assert.True(WidgetEvents.IsDelivering);
    }
}
