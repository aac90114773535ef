namespace Corvel.Engine.Tests.Core;

public sealed class TestHostTests : IDisposable
{
    readonly TestHost host = new();

    public void Dispose() => host.Dispose();

    [Fact]
    public void What_waits_in_a_frame_does_not_hold_up_the_end_of_the_test()
    {
        SynchronizationContext? outside = SynchronizationContext.Current;
        SynchronizationContext? inside = null;
        MainThread.Post(() => inside = SynchronizationContext.Current);
        host.Frame();
        Assert.NotSame(outside, inside); // else the test framework waits for continuations that no frame runs any more
        Assert.Same(outside, SynchronizationContext.Current);
    }
}
