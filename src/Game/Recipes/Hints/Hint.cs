namespace Corvel.QZB.Hints;

/// <summary>Shows a gesture, again and again, when the child hesitates.</summary>
public class Hint : Help
{
    [Authored]
    SceneObject? _hint;

    [Authored]
    float _initialDelay = 0.5f;

    /// <summary>Said when it comes for the first time.</summary>
    [Authored]
    string _words = "";

    protected override float FirstWait => _initialDelay;

    protected override void OnWake() => Disappear();

    protected override void Appear()
    {
        _hint.Live?.Active = true;
        if (_words.Length == 0)
            return;
        BakingVOController.Instance.Ask(_words);
        _words = "";
    }

    protected override void Disappear() => _hint.Live?.Active = false;

    public void Enable() => IsOffered = true;

    public void Disable()
    {
        IsOffered = false;
        Stop();
    }

    public void Stop() => BeginAnew();

    public void RegisterActivity() => BeginAnew();
}
