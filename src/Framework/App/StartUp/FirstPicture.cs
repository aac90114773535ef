using Corvel.Flow;
using Corvel.Flow.LoadingScreens;

namespace Corvel.Initialization;

/// <summary>What stands there from the first moment on stays until there is something else to see, and melts into it.</summary>
public class FirstPicture : InitializationScreen
{
    /// <summary>Shows nothing, and leads on at once.</summary>
    [Authored]
    string _viewToPassBy = "";

    bool _isLeaving;

    public override void Hide() => _isLeaving = true;

    protected override void OnFrame()
    {
        if (!_isLeaving || !IsSomethingToSee())
            return;
        _isLeaving = false;
        MeltingPicture.Hang();
        base.Hide();
    }

    bool IsSomethingToSee() =>
        !FlowManager.IsInstanceNull
        && FlowManager.Instance.CurrentView is { State: ViewStateId.Opening or ViewStateId.Opened } view
        && view.Key != _viewToPassBy;
}
