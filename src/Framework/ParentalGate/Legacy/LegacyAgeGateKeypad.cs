/*
 * Turns presses on a scene's buttons into the numbers a gate reads. Buttons come from the scene or
 * through SetButtons, and this observer is registered with them while they are in use. A press
 * arrives at OnNotify, which hands the button's ID on through ButtonReleased.
 */
using System.Globalization;
using Corvel.UI.Components;

namespace Corvel.AgeGates.Legacy.UI;

/// <summary>Keys of the scene: each stands for its number. There is no key to confirm or to clear.</summary>
public class LegacyAgeGateKeypad : SubjectObserver, IAgeGateKeypad
{
    [Authored]
    UIButton?[] _uiButtons = [];

    bool _isInteractable = true;

    public Action<string, string>? ButtonReleased { get; set; }
    /// <summary>
    /// Nothing here raises this or the reset action; they and their flags are present because the
    /// interface asks for them.
    /// </summary>
    public Action? OkButtonReleased { get; set; }
    public Action? ResetInputButtonReleased { get; set; }
    public bool EnableOkButton { get; set; }
    public bool EnableResetInputButton { get; set; }

    public UIButton?[] Buttons
    {
        get => _uiButtons;
        set => SetButtons(value);
    }
    public bool IsInteractable
    {
        get => _isInteractable;
        set => SetInteractable(value);
    }

    public void SetButtons(UIButton?[] buttons)
    {
        // The old keys must go before the array is replaced, or they would keep reporting here.
        RemoveKeys();
        _uiButtons = buttons;
        AddKeys();
    }

    public void SetInteractable(bool isInteractable)
    {
        _isInteractable = isInteractable;
        foreach (var key in _uiButtons)
            key.Live?.SetEnabled(isInteractable);
    }

    protected override void OnEnabled() => AddKeys();

    protected override void OnDisabled() => RemoveKeys();

    void AddKeys()
    {
        foreach (var key in _uiButtons)
            if (key != null && !SubjectsList.Contains(key))
                SubjectsList.Add(key);
        RegisterSubjectsList();
    }

    void RemoveKeys()
    {
        foreach (var key in _uiButtons)
        {
            key.Live?.UnregisterObserver(this);
            SubjectsList.Remove(key!);
        }
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        // Other notifications of a button are passed over; only a fired one counts. The ID is
        // reported, not the position in the array.
        if (subject is UIButton key && key.IsFired(subject, argument))
            ButtonReleased?.Invoke(key.UIButtonID.ToString(CultureInfo.InvariantCulture), "");
    }

    /// <summary>As a finger would.</summary>
    public void PressButton(int index)
    {
        // The index is a position in the array, not an ID. A key that refuses the press ends it
        // here.
        if (index < 0 || index >= _uiButtons.Length || _uiButtons[index] is not { } key || key == null || !key.OnButtonDown())
            return;
        key.OnButtonUp();
        key.OnButtonFire();
    }
}
