namespace Corvel.QZB;

/// <summary>The far side of a round rim is iced along with the near one.</summary>
public class FarRimCanvas : CustomIcingCanvas
{
    /// <summary>By which it bends up more than the near side bends down.</summary>
    const float Bend = 1.35f;

    public override bool OnTouchBegan(TouchEvent evt) => base.OnTouchBegan(Across(evt));

    public override void OnTouchMoved(TouchEvent evt) => base.OnTouchMoved(Across(evt));

    TouchEvent Across(TouchEvent evt)
    {
        float middle = CameraManager.Instance.MainCamera?.WorldToScreen(Transform.Position).Y ?? 0;
        return evt with { Position = evt.Position with { Y = middle + MathF.Abs(evt.Position.Y - middle) * Bend } };
    }
}
