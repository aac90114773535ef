/*
 * Keeps a line of text that the keyboard edits while the control is selected. A click makes the
 * owner the selection, `OnSelected` starts the editing, and `Type` applies typed signs through the
 * `Text` setter, which limits the length, redraws and calls `Changed`. Enter and escape clear the
 * selection; `OnDeselected` stops the editing and calls `Ended`.
 */
namespace Corvel.Engine;

/// <summary>A line that the keyboard writes while it is selected; a click selects it.</summary>
public class WidgetInput : WidgetControl, IClicked
{
    const float Blink = 0.5f;

    string text = "";
    bool hasCaret;

    /// <summary>Shows the text.</summary>
    public WidgetText? Label;

    /// <summary>Shows while there is no text.</summary>
    public WidgetGraphic? Placeholder;

    /// <summary>How many signs the text may have; 0 is no limit.</summary>
    public int MostSigns;
    public AuthoredEvent Changed = new();
    public AuthoredEvent Ended = new();

    public bool IsEditing { get; private set; }

    [Authored]
    public string Text
    {
        get => text;
        set
        {
            value ??= "";
            // Steps one back rather than cut a surrogate pair in half: with a limit of 5 and a
            // pair at places 4 and 5, four chars remain.
            if (MostSigns > 0 && value.Length > MostSigns)
                value = value[..(char.IsHighSurrogate(value[MostSigns - 1]) ? MostSigns - 1 : MostSigns)];
            if (text == value)
                return;
            text = value;
            Show();
            if (IsRunning)
                Changed.Invoke(text);
        }
    }

    void Show()
    {
        if (Label != null)
        {
            if (Label.Settings.RichText) // what people write is shown as it is
            {
                // Changes a copy, so that another holder of the same settings object keeps its
                // rich text.
                var plain = Label.Settings.Copy();
                plain.RichText = false;
                Label.Settings = plain;
            }
            Label.Text = hasCaret ? text + "|" : text;
        }
        Placeholder.Live?.Enabled = text.Length == 0 && !IsEditing;
    }

    protected internal override void OnEnabled()
    {
        base.OnEnabled();
        Show();
    }

    protected internal override void OnDisabled()
    {
        base.OnDisabled();
        // Gives up the selection, or keys would stay directed at a control that is disabled.
        if (IsEditing)
            WidgetEvents.Selected = null;
    }

    public virtual void OnClicked(PointerEvent e)
    {
        if (IsInteractable)
            WidgetEvents.Selected = Owner;
    }

    public override void OnSelected()
    {
        base.OnSelected();
        (IsEditing, hasCaret) = (IsInteractable, IsInteractable);
        Show();
    }

    public override void OnDeselected()
    {
        base.OnDeselected();
        // Read before the reset, so `Ended` is called only if editing had begun, not for a control
        // that was selected while it could not be used.
        bool hasEnded = IsEditing;
        IsEditing = hasCaret = false;
        Show();
        if (hasEnded)
            Ended.Invoke(text);
    }

    /// <summary>
    /// The caret and the escape key are served here too, so it needs calls even when nothing was
    /// typed.
    /// </summary>
    internal void Type(string typed)
    {
        if (!IsEditing)
            return;
        // The caret shows in the first half of each second of real time; the label is redrawn only
        // when that flips.
        bool caret = Time.RealNow % (2 * Blink) < Blink;
        if (caret != hasCaret)
        {
            hasCaret = caret;
            Show();
        }
        foreach (char c in typed)
        {
            if (c == '\b')
            {
                // Backspace takes both halves of a surrogate pair, so no lone half is left at the
                // end.
                if (text.Length > 0)
                    Text = text[..^(text.Length > 1 && char.IsLowSurrogate(text[^1]) ? 2 : 1)];
            }
            else if (c == '\n')
            {
                WidgetEvents.Selected = null;
                // Editing is over, so whatever was typed after the line break is dropped.
                return;
            }
            else if (!char.IsControl(c))
                Text += c;
        }
        if (Inputs.Key(Key.Escape).WentDown)
            WidgetEvents.Selected = null;
    }
}
