/*
 * Copies a template row for each option when it opens and destroys the copies when it closes, so
 * `rows` also serves as the open flag. Clicks and submits both toggle the list through
 * `OnSubmitted`. The button of a row closes the list and then writes `Index`, which updates the
 * label and calls `Changed`.
 */
namespace Corvel.Engine;

/// <summary>One of several texts, chosen from a list that opens below it.</summary>
public class WidgetDropdown : WidgetControl, IClicked, ISubmitted
{
    readonly List<SceneObject> rows = [];
    int index;

    public List<string> Options = [];
    public WidgetText? Label;

    /// <summary>Shown while it is open; it holds the row.</summary>
    public SceneObject? List;

    /// <summary>Copied for each option: a button with a text.</summary>
    public SceneObject? Row;
    public AuthoredEvent Changed = new();

    public bool IsOpen => rows.Count > 0;

    [Authored]
    public int Index
    {
        get => index;
        set
        {
            // Without options only negative values are raised to 0, so an index can be set before
            // the options are filled in: 3 stays 3, but with two options it becomes 1.
            int next = Options.Count == 0 ? Math.Max(0, value) : Numbers.Clamp(value, 0, Options.Count - 1);
            if (next == index)
                return;
            index = next;
            RefreshShownValue();
            if (IsRunning)
                Changed.Invoke(index);
        }
    }

    public void Clear()
    {
        Options.Clear();
        index = 0;
        RefreshShownValue();
    }

    /// <summary>
    /// An index past the end, as can be while the options are empty, shows an empty text.
    /// </summary>
    public void RefreshShownValue() => Label.Live?.Text = index < Options.Count ? Options[index] : "";

    protected internal override void OnEnabled()
    {
        base.OnEnabled();
        List.Live?.Active = false;
        RefreshShownValue();
    }

    protected internal override void OnDisabled()
    {
        base.OnDisabled();
        Close();
    }

    public virtual void OnClicked(PointerEvent e) => OnSubmitted();

    public virtual void OnSubmitted()
    {
        if (IsOpen)
            Close();
        else if (IsInteractable)
            Open();
    }

    void Open()
    {
        if (List == null || Row == null)
            return;
        for (int i = 0; i < Options.Count; i++)
        {
            // Each row needs its own variable: a lambda that captured `i` would read its final
            // value, `Options.Count`, when clicked.
            int choice = i;
            var row = EngineObject.Copy(Row, Row.Parent?.transform);
            row.Active = true;
            row.GetInChildren<WidgetText>(true)?.Text = Options[i];
            row.GetInChildren<WidgetButton>(true)
                ?.Clicked.Add(() =>
                {
                    // Closing first lets the listeners of `Changed` find the list already closed.
                    Close();
                    Index = choice;
                });
            rows.Add(row);
        }
        // The template is hidden after copying; on the next opening its copies start from a hidden
        // row, which is why each is activated above.
        Row.Active = false;
        List.Active = true;
    }

    public void Close()
    {
        foreach (var row in rows)
            if (!row.IsDestroyed)
                EngineObject.Destroy(row);
        rows.Clear();
        List.Live?.Active = false;
    }
}
