using Corvel.Flow;
using Corvel.Flow.LoadingScreens;
using Corvel.Video;

namespace Corvel.Initialization;

/// <summary>What stands there from the first moment on stays until there is something else to see, and melts into it.</summary>
public class FirstPicture : InitializationScreen
{
    /// <summary>They show nothing themselves, and lead on.</summary>
    [Authored]
    string[] _viewsToPassBy = [];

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
        FlowManager.Present?.CurrentView is { State: ViewStateId.Opening or ViewStateId.Opened } view
        && !_viewsToPassBy.Contains(view.Key)
        && view is not VideoPlayerView { Player.Frame: < 0 };
}
