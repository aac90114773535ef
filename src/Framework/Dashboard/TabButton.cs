/*
 * Carries one tab's caption and its two buttons, to which other code adds the click listeners.
 * Disabling removes all listeners from both, whoever added them.
 */
namespace Corvel.Debugging.Dashboard;

/// <summary>Shows a tab, and takes it out of the row.</summary>
public sealed class TabButton : Component
{
    [Authored]
    WidgetButton? _tabActivatorButton;

    [Authored]
    WidgetButton? _tabCloseButton;

    [Authored]
    WidgetText? _text;

    string _tabName = "";

    public WidgetButton? TabActivatorButton => _tabActivatorButton;
    public WidgetButton? TabCloseButton => _tabCloseButton;
    public string TabName
    {
        get => _tabName;
        // The name is kept even when there is no live text to show it.
        set
        {
            _tabName = value;
            _text.Live?.Text = value;
        }
    }

    /// <summary>Of its own copy.</summary>
    internal AssetHandle? Handle;

    protected override void OnDisabled()
    {
        _tabActivatorButton.Live?.Clicked.RemoveAllListeners();
        _tabCloseButton.Live?.Clicked.RemoveAllListeners();
    }
}
