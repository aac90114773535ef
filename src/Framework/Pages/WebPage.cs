/*
 * Fills the authored page with title and text and closes it on the player's sign.
 * NativeWebViewWorker calls Show; when the text has its layout, LayoutCompleted leads to FitFrame,
 * which shrinks the frame to the text. Closing runs through NativeWebViewManager to the worker,
 * which destroys the page's owner, so the component does not remove itself.
 */
using Corvel.Flow;
using Corvel.UI;

namespace Corvel.WebViews;

/// <summary>A page over everything else, with fingers and keys of its own. Its cross, Escape and a touch beside it close it.</summary>
public sealed class WebPage : Component
{
    [Authored]
    CUIText? _title;

    [Authored]
    SceneObject? _titleContainer;

    [Authored]
    CUITextContent? _text;

    [Authored]
    CUIScrollRect? _scroll;

    [Authored]
    CUIButton[] _closeButtons = [];

    [Authored]
    CUIButton? _browserButton;

    [Authored]
    WidgetRect? _frame;

    const float RoomForButton = 130;
    Action? _openInBrowser;

    public void Show(string title, string text, bool isScrollable, Action? openInBrowser)
    {
        _title.Live?.SetValue(title);
        _titleContainer.Live?.Active = title.Length > 0;
        _text.Live?.SetContent(text.TrimEnd());
        _scroll.Live?.Enabled = isScrollable;
        _openInBrowser = openInBrowser;
        _browserButton.Live?.Owner.Active = openInBrowser is not null;
    }

    /// <summary>A short text lies on a short page; a long one is scrolled.</summary>
    void FitFrame()
    {
        if (_frame is not { } frame || _scroll is not { Content: { } lines } scroll)
            return;
        // What the frame needs besides the text: a frame of 1000 with a scroll area of 800 leaves
        // 200, or 330 with the browser button.
        float around = frame.Size.Y - ((WidgetRect)scroll.Transform).Size.Y + (_openInBrowser is null ? 0 : RoomForButton);
        // The present height is the upper limit, so the frame shrinks but does not grow: with 200
        // around, a text of 300 gives 500, and one of 1500 gives 1700, cut to 1000.
        frame.SetSize(1, Math.Min(lines.Size.Y + around, frame.Size.Y));
    }

    protected override void OnEnabled()
    {
        _text.Live?.LayoutCompleted += FitFrame;
        foreach (var button in _closeButtons)
            button.Released += OnCloseButtonReleased;
        _browserButton.Live?.Released += OnBrowserButtonReleased;
        FlowManager.Present?.BackButtonReleased += Close;
    }

    protected override void OnDisabled()
    {
        _text.Live?.LayoutCompleted -= FitFrame;
        foreach (var button in _closeButtons)
            button.Live?.Released -= OnCloseButtonReleased;
        _browserButton.Live?.Released -= OnBrowserButtonReleased;
        FlowManager.Present?.BackButtonReleased -= Close;
    }

    void OnCloseButtonReleased(ICUIButton button) => Close();

    void OnBrowserButtonReleased(ICUIButton button) => _openInBrowser?.Invoke();

    static void Close() => NativeWebViewManager.CloseNativeWebView();
}
