/*
 * Shows a button from a template and keeps its text until the widgets arrive, when
 * OnContentInstantiated finds them and writes it.
 */
namespace Corvel.Debugging.Dashboard.ContentElements;

/// <summary>A button with a word on it.</summary>
public class ButtonContentElement : ContentElement
{
    string _cachedText = "";
    WidgetButton? _targetField;
    WidgetText? _textField;

    public override string PrefabUri => Folder + "Button" + Template.Extension;

    /// <summary>The button must have come: listen from `OnContentInstantiated` on.</summary>
    public event Action OnClick
    {
        add => Button.Clicked.Add(value);
        remove => Button.Clicked.Remove(value);
    }

    /// <summary>
    /// Lets a subclass ask before it uses OnClick, whose add and remove both throw without a
    /// button.
    /// </summary>
    protected bool HasButton => _targetField != null;

    WidgetButton Button => _targetField ?? throw new InvalidOperationException("The button has not come yet.");

    public string Text
    {
        // Once the widget is gone this gives the text cached before it came, as later texts went
        // only to the widget.
        get => _textField.Live?.Text ?? _cachedText;
        set
        {
            if (_textField != null)
                _textField.Text = value;
            else
                _cachedText = value;
        }
    }

    protected override void OnContentInstantiated(SceneObject instance)
    {
        _targetField = Find<WidgetButton>(instance);
        _textField = _targetField?.GetInChildren<WidgetText>(true);
        _textField?.Text = _cachedText;
    }
}
