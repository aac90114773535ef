namespace Corvel.Debugging.Dashboard.Console;

public class ConsoleTabLayout : Component
{
    [Authored]
    WidgetButton? _clearButton;

    [Authored]
    WidgetInput? _consoleContentLimit;

    [Authored]
    WidgetToggle? _receivesInputOnLaunchToggle;

    [Authored]
    Transform? _textParent;

    public WidgetButton? ClearButton => _clearButton;
    public WidgetInput? ConsoleContentLimit => _consoleContentLimit;
    public WidgetToggle? ReceivesInputOnLaunchToggle => _receivesInputOnLaunchToggle;
    public Transform? TextParent => _textParent;

    protected override void OnDisabled()
    {
        _clearButton.Live?.Clicked.RemoveAllListeners();
        _consoleContentLimit.Live?.Ended.RemoveAllListeners();
        _receivesInputOnLaunchToggle.Live?.Changed.RemoveAllListeners();
    }
}
