using Corvel.Flow.LoadingScreens;
using Corvel.Initialization;

namespace Corvel.QZB;

/// <summary>The bowl that stands there from the first moment on stays until there is something else to see, and melts into it.</summary>
public class FirstPicture : InitializationScreen
{
    bool _isLeaving;

    public override void Hide() => _isLeaving = true;

    protected override void OnFrame()
    {
        if (
            !_isLeaving
            || FlowManager.IsInstanceNull
            || FlowManager.Instance.CurrentView is not { State: ViewStateId.Opening or ViewStateId.Opened } view
            || view is PostSplashVideoScreen // leads on at once
        )
            return;
        _isLeaving = false;
        MeltingPicture.Hang();
        base.Hide();
    }
}
