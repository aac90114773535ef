/*
 * Reports touches, drops, scrolling and button events of a tray as short messages. Each handler
 * builds one text for the scene and one for the log, and Tell picks between them. Item events
 * share one text and button events another, so a new message replaces the last one there.
 */
using Corvel.UI.Components;

namespace Corvel.UI.Scrollers.Draggable;

/// <summary>Shows what a tray tells its manager, in texts of the scene or in the log.</summary>
public class DraggableScrollItemControllerModuleExample : ItemManager
{
    const string Draggable = "****** DraggableScrollItemControllerModuleExample, ";
    /// <summary>
    /// Button messages carry this prefix and item messages the other, so a log filter needs both.
    /// </summary>
    const string Plain = "****** ScrollItemControllerModuleExample, ";

    public SceneText? SelectedItemId;
    public SceneText? SelectedButtonId;
    bool _isScrolling;

    static void Tell(SceneText? text, string shown, string logged)
    {
        // The log is used only when no text is assigned; a message never goes to both.
        if (text != null)
            text.Text = shown;
        else
            Log.Info(logged);
    }

    protected override void OnItemTouchBegin(ItemContainer container)
    {
        // A new touch lets the next scroll be reported again.
        _isScrolling = false;
        Tell(SelectedItemId, "Tap Begin: " + container.ItemID, Draggable + "OnItemTouchBegin: " + container.ItemID);
    }

    protected override void OnItemTouchTap(ItemContainer container) =>
        Tell(SelectedItemId, "Tap End: " + container.ItemID, Draggable + "OnItemTouchTap: " + container.ItemID);

    protected override void OnItemTouchDrop(ItemContainer container) =>
        Tell(SelectedItemId, "Drop: " + container.ItemID, Draggable + "OnItemTouchDrop: " + container.ItemID);

    protected override void OnScrollTouchMove(ScrollTouchController touch)
    {
        base.OnScrollTouchMove(touch);
        // Move events repeat, so only the first after a touch begins is told: twenty moves give
        // one "Tap Cancelled."
        if (_isScrolling)
            return;
        _isScrolling = true;
        Tell(SelectedItemId, "Tap Cancelled.", Draggable + "OnScrollTouchMove.");
    }

    /// <summary>
    /// A button named Play with the ID 7 reads "Play(7)".
    /// </summary>
    static string NameOf(UIButton button) => $"{button.Name}({button.UIButtonID})";

    protected override void OnButtonDown(UIButton button)
    {
        base.OnButtonDown(button);
        Tell(SelectedButtonId, "Button Down: " + NameOf(button), Plain + "OnButtonDown: " + NameOf(button));
    }

    protected override void OnButtonUp(UIButton button)
    {
        base.OnButtonUp(button);
        Tell(SelectedButtonId, "Button Up: " + NameOf(button), Plain + "OnButtonUp: " + NameOf(button));
    }

    protected override void OnButtonFire(UIButton button)
    {
        base.OnButtonFire(button);
        // The log calls this event OnButtonTap, not OnButtonFire; search for that word.
        Tell(SelectedButtonId, "Button Tap: " + NameOf(button), Plain + "OnButtonTap: " + NameOf(button));
    }
}
