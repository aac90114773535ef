namespace Corvel.UI.Navigation;

/// <summary>A screen that begins with nothing selected.</summary>
public class InitializeFirstSelected : Component
{
    [Authored(Find = FindIn.Self)]
    WidgetEvents? _eventSystem;

    protected override void OnWake()
    {
        if (_eventSystem == null)
            return;
        _eventSystem.FirstSelected = null;
        CUIEventSystem.SetSelectedGameObject(null);
    }
}
