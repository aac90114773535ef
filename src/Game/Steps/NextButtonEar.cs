namespace Corvel.QZB;

/// <summary>Keeps the next button deaf to a hand that taps on from the step before, until that hand rests or does something else.</summary>
public class NextButtonEar(UIButton button)
{
    const float StillTheStepBefore = 1;
    const float RestOfHand = 0.5f;
    const float Corner = 200;

    bool _isDeaf;

    /// <summary>The button has just appeared, so many seconds after the step has begun.</summary>
    public void Open(float sinceBeginning) => Hear(sinceBeginning >= StillTheStepBefore || Hand.StillTime >= RestOfHand);

    public void Close() => Hear(true);

    /// <summary>In every frame, also before there is a button to press.</summary>
    public void Listen()
    {
        if (_isDeaf && (Hand.StillTime >= RestOfHand || IsHandElsewhere()))
            Hear(true);
    }

    bool IsHandElsewhere()
    {
        if (CameraManager.Instance.GUICamera is not { IsDestroyed: false } camera)
            return false;
        for (int i = 0; i < Engine.Inputs.FingerCount; i++)
        {
            var finger = camera.ScreenToWorld((Vector3)Engine.Inputs.GetFinger(i).Position);
            if (Vector2.Distance(finger, button.Transform.Position) >= Corner)
                return true;
        }
        return false;
    }

    void Hear(bool heard)
    {
        _isDeaf = !heard;
        if (button.Live?.Get<Collider>() is { } shape)
            shape.Enabled = heard;
    }
}
