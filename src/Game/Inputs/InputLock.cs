namespace Corvel.QZB.Inputs;

/// <summary>Keeps all fingers off while it is on, and leaves the locks of others alone.</summary>
public sealed class InputLock(string name)
{
    public bool IsOn
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            CoreServices.Get<IInputService>()?.SetInputEnabled(!value, name);
        }
    }
}
