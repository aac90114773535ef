namespace Corvel.QZB.Inputs;

/// <summary>Keeps new fingers off while it is on. What a hand holds stays in it, and a finger that comes meanwhile has its turn afterwards.</summary>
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
                TouchManager.Instance.AddToAllowableTouches(_nobody);
            else
                TouchManager.Present?.RemoveFromAllowableTouches(_nobody);
        }
    }
}
