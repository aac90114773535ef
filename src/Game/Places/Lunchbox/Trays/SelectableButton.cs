namespace Corvel.QZB.UI;

public class SelectableButton : Component
{
    [Authored]
    bool _isSelected;

    protected override void OnStart()
    {
        if (_isSelected)
            OnSelected();
        else
            OnDeselected();
    }

    public virtual void OnSelected() { }

    public virtual void OnDeselected() { }
}
