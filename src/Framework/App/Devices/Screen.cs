/*
 * Names the screen orientations and holds the shared list of allowed ones, which
 * ScreenAspectProfile.Apply replaces and which starts with LandscapeLeft alone.
 */
namespace Corvel.Hardware.Screens;

public enum ScreenOrientation
{
    Unknown,
    Portrait,
    PortraitUpsideDown,
    LandscapeLeft,
    LandscapeRight,
    AutoRotation,
}

/// <summary>What the last applied profile allows.</summary>
public static class Screen
{
    public static IReadOnlyList<ScreenOrientation> Orientations { get; internal set; } = [ScreenOrientation.LandscapeLeft];
}
