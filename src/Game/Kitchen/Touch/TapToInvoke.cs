using Corvel.QZB;

namespace Corvel;

/// <summary>Does what a scene binds to it, once for each tap and again for each stroke of a hand that rubs.</summary>
public class TapToInvoke : TapTarget
{
    const float Stroke = 300;

    [Authored]
    AuthoredEvent _event = new();

    Vector3 _finger;
    float _rubbed;

    protected override bool IsListening => IsActiveAndEnabled;

    protected override void OnDisabled() => LetGo();

    protected override void OnTapped() => _event.Invoke();

    public override bool OnTouchBegan(TouchEvent evt)
    {
        (_finger, _rubbed) = (TouchPoints.Of(evt), 0);
        return base.OnTouchBegan(evt);
    }

    public override void OnTouchMoved(TouchEvent evt)
    {
        var now = TouchPoints.Of(evt);
        _rubbed += ((Vector2)(now - _finger)).Length;
        _finger = now;
        if (_rubbed < Stroke || !IsListening)
            return;
        _rubbed = 0;
        OnTapped();
    }
}
