namespace Corvel.QZB;

/// <summary>
/// The next button comes and goes. It is deaf to a hand that taps on from the step before, until that hand rests or does something else.
/// </summary>
sealed class NextArrow(UIButton button)
{
    const float RestOfHand = 0.8f;
    const float Corner = 200;

    bool _isInThisStep;
    SceneObject? _leaving;

    public bool IsShown => button.Live is { Owner.Active: true };

    public void Show()
    {
        button.Owner.Active = true;
        if (_leaving.Live is { } leaving)
            EngineObject.Destroy(leaving); // it was hidden only for a moment
        else
            Moves.Arrive(button.Owner);
        Hear(_isInThisStep);
    }

    public void Hide(bool wasSeen)
    {
        if (!wasSeen)
            button.Live?.Owner.Active = false;
        _leaving = Moves.HideButton(button) ?? _leaving;
    }

    /// <summary>In every frame, also before there is a button to press.</summary>
    public void Listen()
    {
        if (!_isInThisStep && (Hand.StillTime >= RestOfHand || IsHandElsewhere()))
            Hear(_isInThisStep = true);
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

    void Hear(bool heard) => button.Live?.Get<Collider>()?.Enabled = heard;
}
