/*
 * Shows an input field from a template and passes its changes on through UpdateStatus, from the
 * arrival of the field until UnloadElement.
 */
namespace Corvel.Debugging.Dashboard.ContentElements;

/// <summary>A field to write in.</summary>
public class InputContentElement : ContentElement
{
    string _cachedPlaceholderText = "";
    WidgetText? _placeholderText;
    WidgetInput? _targetInputField;

    public override string PrefabUri => Folder + "InputField" + Template.Extension;

    /// <summary>Told the new text at each change.</summary>
    public event Action<string>? UpdateStatus;

    public string PlaceholderText
    {
        get => _placeholderText.Live?.Text ?? _cachedPlaceholderText;
        set
        {
            if (_placeholderText != null)
                _placeholderText.Text = value;
            else
                _cachedPlaceholderText = value;
        }
    }

    protected override void OnContentInstantiated(SceneObject instance)
    {
        // Without an input field Find calls the UnloadElement below, so the listeners of
        // UpdateStatus are dropped too.
        _targetInputField = Find<WidgetInput>(instance);
        _placeholderText = _targetInputField?.Placeholder as WidgetText;
        _placeholderText?.Text = _cachedPlaceholderText;
        _targetInputField?.Changed.Add(OnValueChanged);
    }

    /// <summary>
    /// A value that is null or no string reaches the listeners as an empty text.
    /// </summary>
    void OnValueChanged(object? text) => UpdateStatus?.Invoke(text as string ?? "");

    public override void UnloadElement()
    {
        _targetInputField.Live?.Changed.Remove(OnValueChanged);
        base.UnloadElement();
        // Listeners do not survive an unload; whoever loads the element again must subscribe
        // again.
        UpdateStatus = null;
    }
}
