/*
 * Copies the spinner's prefab, calls `Keep` on its owner and turns the slice a little in each
 * frame.
 */
namespace Corvel.Platforms;

/// <summary>What a `WindowSpinner` shows.</summary>
public sealed class WindowSpinnerPanel : Component
{
    const string Template = "Prefabs/UI/SystemSpinner";
    const float DegreesPerSecond = 180;

    [Authored]
    Transform? _slice;

    [Authored]
    SceneObject? _overlay;

    public bool IsOverlayVisible
    {
        set => _overlay!.Active = value;
    }

    public static WindowSpinnerPanel Open()
    {
        var panel = Copy(Assets.ByPath<SceneObject>(Template)!).Get<WindowSpinnerPanel>()!;
        panel.Owner.Keep();
        return panel;
    }

    /// <summary>
    /// Scaled by the frame's length, so the speed does not depend on the frame rate: 0.02 seconds
    /// take off 3.6 degrees, and a full turn lasts two seconds.
    /// </summary>
    protected override void OnFrame() => _slice!.LocalAngle -= DegreesPerSecond * Time.Delta;
}
