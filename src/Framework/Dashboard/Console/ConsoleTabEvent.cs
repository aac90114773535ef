namespace Corvel.Debugging.Dashboard.Console;

/// <summary>An entry of a console, and the line that shows it.</summary>
public class ConsoleTabEvent
{
    string _message;
    WidgetText? _text;

    public ConsoleTabEvent(string message, WidgetText? text)
    {
        _message = message;
        Text = text;
    }

    /// <summary>The limit has dropped it.</summary>
    public bool IsDestroyed { get; set; }
    public string Message
    {
        get => _message;
        set
        {
            _message = value;
            SetTextContent(value);
        }
    }
    public WidgetText? Text
    {
        get => _text.Live;
        set
        {
            _text = value;
            SetTextContent(_message);
        }
    }

    /// <summary>Of the line's copy.</summary>
    internal AssetHandle? Handle;

    protected virtual void SetTextContent(string message) => _text.Live?.Text = message;
}
