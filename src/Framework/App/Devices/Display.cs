/*
 * Defines the screen vocabulary: orientations, window modes, and profiles that say which aspect
 * ratios they suit and then apply themselves.
 */
namespace Corvel.Hardware.Screens;

public interface IScreenAspectProfile
{
    void Apply();
    bool IsApplicable(float aspect);
}

public enum ScreenOrientation
{
    Unknown,
    Portrait,
    PortraitUpsideDown,
    LandscapeLeft,
    LandscapeRight,
    AutoRotation,
}

public enum FullScreenMode
{
    Exclusive,
    Borderless,
    Maximized,
    Windowed,
}

/// <summary>What the last applied profile allows.</summary>
public static class Screen
{
    /// <summary>
    /// Landscape left is allowed until this assembly sets another list.
    /// </summary>
    public static IReadOnlyList<ScreenOrientation> Orientations { get; internal set; } = [ScreenOrientation.LandscapeLeft];
}
