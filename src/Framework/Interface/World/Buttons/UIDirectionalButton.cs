/*
 * Splits one touch area between two UIButtons. A touch that begins or moves becomes a world point,
 * and UpdateDirection finds its half, presses or cancels the buttons and tells observers.
 * CurrentDirection holds the last result, and only a change of it leads to calls. Lifting the
 * finger cancels the pressed half and does not fire it.
 */
using Corvel.Cameras;
using Corvel.TouchInput;

namespace Corvel.UI.Components;

public enum UIButtonDirection
{
    None,
    Left,
    Right,
}

/// <summary>One area, two buttons: the half under the finger is pressed.</summary>
public class UIDirectionalButton : BaseTouchable, ITouchable
{
    public TouchPriority TouchPriority = TouchPriority.Critical;
    public bool SwallowsTouches = true;
    public bool UseMultiTouches = true;
    public UIButton? ButtonLeft;
    public UIButton? ButtonRight;
    Collider? _collider;

    public UIButtonDirection CurrentDirection { get; set; }

    protected override void OnStart()
    {
        _collider = Get<Collider>();
        var touch = new TouchableComponent(this, SwallowsTouches);
        touch.RegisterTouchComponent(TouchPriority);
        touch.TouchHandler.HandleMultipleTouch = UseMultiTouches;
    }

    public virtual bool OnTouchBegan(TouchEvent evt)
    {
        OnTouchMoved(evt);
        // The touch is accepted whatever direction came out of it.
        return true;
    }

    public virtual void OnTouchMoved(TouchEvent evt)
    {
        if (CameraManager.Instance.GUICamera is { } camera)
            UpdateDirection(camera.ScreenToWorld(new Vector3(evt.Position.X, evt.Position.Y, 0)));
    }

    public virtual void OnTouchEnded(TouchEvent evt)
    {
        if (CurrentDirection == UIButtonDirection.Right)
            ButtonRight?.OnButtonCancel();
        else if (CurrentDirection == UIButtonDirection.Left)
            ButtonLeft?.OnButtonCancel();
        // Reset before the notification, so observers are told None, and the next touch on the
        // same half counts as a change.
        CurrentDirection = UIButtonDirection.None;
        NotifyObservers(CurrentDirection);
    }

    void UpdateDirection(Vector3 p)
    {
        if (_collider is null)
            return;
        var bounds = _collider.Bounds;
        // The centre's depth replaces the point's own, so X and Y alone decide. With bounds from 0
        // to 10 across, 4 is Left, 5 is Right and 12 is None.
        var direction =
            !bounds.Contains(new Vector3(p.X, p.Y, bounds.Center.Z)) ? UIButtonDirection.None
            : p.X < bounds.Center.X ? UIButtonDirection.Left
            : UIButtonDirection.Right;
        if (direction == CurrentDirection)
            return;
        Log.Info("Dir: " + direction);
        // The half that is not chosen gets a cancel even if it was not pressed: from None to Left
        // the right button is cancelled too, and a change to None cancels both.
        if (direction == UIButtonDirection.Left)
            ButtonLeft?.OnButtonDown();
        else
            ButtonLeft?.OnButtonCancel();
        if (direction == UIButtonDirection.Right)
            ButtonRight?.OnButtonDown();
        else
            ButtonRight?.OnButtonCancel();
        CurrentDirection = direction;
        NotifyObservers(direction);
    }
}
