/*
 * Shows one text from a template, caching what is set before the widget arrives.
 */
namespace Corvel.Debugging.Dashboard.ContentElements;

/// <summary>A line of text.</summary>
public class TextContentElement : ContentElement
{
    string _cachedText = "";
    WidgetText? _targetField;

    public override string PrefabUri => Folder + "TextField" + Template.Extension;
    public string Text
    {
        get => _targetField.Live?.Text ?? _cachedText;
        set
        {
            if (_targetField != null)
                _targetField.Text = value;
            else
                _cachedText = value;
        }
    }

    protected override void OnContentInstantiated(SceneObject instance)
    {
        // If the template has no text widget, Find releases the copy and later texts go to the
        // cache only.
        _targetField = Find<WidgetText>(instance);
        _targetField?.Text = _cachedText;
    }
}
