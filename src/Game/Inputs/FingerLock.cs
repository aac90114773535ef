namespace Corvel.QZB.Inputs;

/// <summary>
/// Keeps new fingers off while it is on, but for those in a pause. What a hand holds stays in it, unless that only rests there, and a finger
/// that comes meanwhile has its turn afterwards.
/// </summary>
public sealed class FingerLock
{
    readonly TouchHandler _nobody = new();

    public bool IsOn
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            if (value)
            {
                PauseManager.Paused += Open;
                PauseManager.Resumed += Close;
                if (!PauseManager.Instance.IsPaused)
                    Close();
                return;
            }
            PauseManager.Paused -= Open;
            PauseManager.Resumed -= Close;
            Open();
        }
    }

    void Close()
    {
        TouchManager.Instance.CancelRestingTouches();
        TouchManager.Instance.AddToAllowableTouches(_nobody);
    }

    void Open() => TouchManager.Present?.RemoveFromAllowableTouches(_nobody);
}
