using Corvel.UI;
using Corvel.WebViews;

namespace Corvel.Framework.Tests.Interface;

public sealed class PageTests : IDisposable
{
    readonly TestHost host = new();

    public void Dispose() => host.Dispose();

    [Fact]
    public void A_page_that_cannot_be_drawn_still_gives_the_input_back()
    {
        host.Expect("There is no template"); // this game has no content
        int closed = 0;
        var events = new SceneObject("Events").Add<CUIEventSystem>();
        var hear = NativeWebViewOption.OnClose(() => closed++);
        var pages = NativeWebViewManager.Instance;
        Assert.Throws<ArgumentException>(() => pages.OpenNativeWebView(GamePages.Thanks, hear, hear));
        WidgetEvents.Selected = new SceneObject("Link");
        Assert.True(pages.OpenNativeWebView(GamePages.Thanks, hear)); // nothing of the refused one is left
        Assert.False(pages.OpenNativeWebView(GamePages.Thanks, hear)); // one at a time
        Assert.False(events.Enabled || WidgetEvents.Selected is not null); // neither fingers nor keys reach what lies below
        host.Frames(2);
        Assert.Equal((1, true), (closed, events.Enabled));
        Assert.True(pages.OpenNativeWebView(GamePages.Thanks));
        host.Frames(2);
        Assert.Equal((1, true), (closed, events.Enabled));
    }
}
