/*
 * Declares what touch components ask of their owners, with the states and drag axes that go with
 * it. The bool answers tell whether a finger is accepted.
 */
namespace Corvel.TouchInput;

public interface IButton
{
    bool OnButtonDown();
    void OnButtonUp();
    void OnButtonFire();
    /// <summary>
    /// Comes instead of OnButtonFire when the last finger lifts elsewhere or is cancelled.
    /// </summary>
    void OnButtonCancel();
}

public interface ITouchable
{
    bool OnTouchBegan(TouchEvent evt);
    /// <summary>
    /// Also called for a cancelled touch.
    /// </summary>
    void OnTouchEnded(TouchEvent evt);
    void OnTouchMoved(TouchEvent evt);
}

public interface ITappable
{
    bool OnTapped(TouchEvent evt);
}

public enum ButtonComponentState
{
    ButtonIdle,
    ButtonDown,
    ButtonUp,
    ButtonCancel,
    ButtonFire,
}

public enum TouchableComponentState
{
    TouchBegan,
    TouchMoved,
    TouchEnded,
    TouchCancel,
}

public enum DragAxis
{
    XAxis,
    YAxis,
    ZAxis,
    XyAxis,
    XzAxis,
    YzAxis,
    AllAxis,
}

/// <summary>What buttons, switches and sliders have in common.</summary>
public enum BaseTouchableState
{
    IsActive,
    IsDeactive,
}
