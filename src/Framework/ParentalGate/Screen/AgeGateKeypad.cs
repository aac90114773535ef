/*
 * Collects presses on a gate's keys and reports them through three actions. Handlers are attached
 * to the buttons while the component is enabled. Typed digits take the same path, because OnFrame
 * turns each into a full press of the button at that index. OnKeyReleased then decides whether a
 * number or a label is reported.
 */
using System.Globalization;
using Corvel.UI;

namespace Corvel.AgeGates;

public interface IAgeGateKeypad
{
    /// <summary>What the key stands for, and how it is shown.</summary>
    Action<string, string>? ButtonReleased { get; set; }
    bool EnableOkButton { get; set; }
    bool EnableResetInputButton { get; set; }
    bool IsInteractable { get; set; }
    Action? OkButtonReleased { get; set; }
    Action? ResetInputButtonReleased { get; set; }
}

/// <summary>The keys of a gate: digits, shapes and T-shirts in one list. The keyboard's digits press them too.</summary>
public class AgeGateKeypad : Component, IAgeGateKeypad
{
    /// <summary>
    /// Order matters for the first ten: a typed digit presses the button at its own index.
    /// </summary>
    [Authored]
    CUIButton?[] _buttons = [];

    [Authored]
    CUIText?[] _buttonDigitTexts = [];

    [Authored]
    CUIButton? _resetInputButton;

    [Authored]
    CUIButton? _okButton;

    bool _isInteractable = true;
    bool _enableResetInputButton;
    bool _enableOkButton;

    public Action<string, string>? ButtonReleased { get; set; }
    public Action? OkButtonReleased { get; set; }
    public Action? ResetInputButtonReleased { get; set; }

    public IReadOnlyList<CUIButton?> Buttons => _buttons;
    public IReadOnlyList<CUIText?> ButtonDigitTexts => _buttonDigitTexts;

    public bool EnableOkButton
    {
        get => _enableOkButton;
        // Remembers the flag and shows or hides the button's owner; a missing button is passed
        // over.
        set => AgeGateViewUi.Show(_enableOkButton = value, _okButton?.Owner);
    }
    public bool EnableResetInputButton
    {
        get => _enableResetInputButton;
        set => AgeGateViewUi.Show(_enableResetInputButton = value, _resetInputButton?.Owner);
    }
    public bool IsInteractable
    {
        get => _isInteractable;
        set => SetInteractable(value);
    }

    public void SetInteractable(bool isInteractable)
    {
        _isInteractable = isInteractable;
        // Confirm and reset are locked together with the keys; empty slots are skipped.
        foreach (var button in (CUIButton?[])[.. _buttons, _okButton, _resetInputButton])
            button.Live?.SetInteractable(isInteractable);
    }

    protected override void OnEnabled()
    {
        foreach (var button in _buttons)
            button.Live?.Released += OnKeyReleased;
        _okButton.Live?.Released += OnOkReleased;
        _resetInputButton.Live?.Released += OnResetReleased;
    }

    /// <summary>
    /// Mirrors OnEnabled, so that enabling again does not attach a handler twice and report one
    /// press as two.
    /// </summary>
    protected override void OnDisabled()
    {
        foreach (var button in _buttons)
            button.Live?.Released -= OnKeyReleased;
        _okButton.Live?.Released -= OnOkReleased;
        _resetInputButton.Live?.Released -= OnResetReleased;
    }

    void OnKeyReleased(ICUIButton button)
    {
        string label = (button as CUIButton)?.Text is { } text ? text.Value : "";
        // A numbered key sends its number and its label, such as "7" and the text shown on it. Any
        // other key sends its label as the value, which is how a shape named GreyHeart becomes an
        // answer.
        if (button is AgeGateKeypadButton key)
            ButtonReleased?.Invoke(key.ButtonNumber.ToString(CultureInfo.InvariantCulture), label);
        else
            ButtonReleased?.Invoke(label, "");
    }

    void OnOkReleased(ICUIButton button) => OkButtonReleased?.Invoke();

    void OnResetReleased(ICUIButton button) => ResetInputButtonReleased?.Invoke();

    protected override void OnFrame()
    {
        foreach (char sign in Inputs.Typed)
            if (char.IsAsciiDigit(sign))
                PressButton(sign - '0');
    }

    /// <summary>As a finger would.</summary>
    public void PressButton(int index)
    {
        // Empty slots, indexes outside the list and buttons that are hidden or disabled take no
        // press.
        if (index < 0 || index >= _buttons.Length || _buttons[index] is not { } button || button == null || !button.IsActiveAndEnabled)
            return;
        WidgetEvents.Selected = button.Owner;
        var e = new PointerEvent();
        // Goes through the whole pointer sequence, so the button raises Released itself and
        // OnKeyReleased runs as for a tap.
        button.OnPointerEntered(e);
        button.OnPressed(e);
        button.OnReleased(e);
        button.OnPointerLeft(e);
    }
}
