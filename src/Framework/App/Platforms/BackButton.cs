/*
 * Turns the Escape key into Pressed and Released events. OnFrame reads the key and calls Press or
 * Release, which other code can call as well.
 */
namespace Corvel.Platforms;

/// <summary>The key that leads back: Escape.</summary>
public sealed class BackButton : Component, IButton
{
    public event Action? Pressed;
    public event Action? Released;
    /// <summary>
    /// While false, both events are held back, so disabling the button during a press also
    /// suppresses its release.
    /// </summary>
    public bool IsEnabled { get; set; } = true;

    public static BackButton Create() => new SceneObject("BackButton").Add<BackButton>();

    public void Press()
    {
        if (IsEnabled)
            Pressed?.Invoke();
    }

    public void Release()
    {
        if (IsEnabled)
            Released?.Invoke();
    }

    protected override void OnFrame()
    {
        var key = Inputs.Key(Key.Escape);
        if (key.WentDown)
            Press();
        else if (key.WentUp)
            Release();
    }
}
