/*
 * Ties a range of aspect ratios to the orientations allowed within it. A caller asks IsApplicable
 * first and then calls Apply, which puts the profile's list into the shared Screen.Orientations.
 * BeforeWrite completes an unnamed profile.
 */
namespace Corvel.Hardware.Screens;

public interface IScreenAspectProfile
{
    void Apply();
    bool IsApplicable(float aspect);
}

/// <summary>How a screen of certain proportions may turn. A desktop's does not: only the proportions count.</summary>
[Authored]
public sealed class ScreenAspectProfile : IScreenAspectProfile, IBeforeWrite
{
    static readonly ScreenOrientation[] s_allOrientations =
    [
        ScreenOrientation.LandscapeLeft,
        ScreenOrientation.LandscapeRight,
        ScreenOrientation.Portrait,
        ScreenOrientation.PortraitUpsideDown,
    ];

    [Authored]
    string? _name;

    [Authored]
    List<ScreenOrientation>? _autoRotateOrientations;

    [Authored]
    float _minAspectRatio;

    [Authored]
    float _maxAspectRatio = 3;

    public ScreenAspectProfile() { }

    public ScreenAspectProfile(string name, float minAspectRatio, float maxAspectRatio)
    {
        _name = name;
        _minAspectRatio = minAspectRatio;
        _maxAspectRatio = maxAspectRatio;
    }

    /// <summary>
    /// A profile without a list leaves the orientations of the one applied before in force.
    /// </summary>
    public void Apply() => Screen.Orientations = _autoRotateOrientations ?? Screen.Orientations;

    /// <summary>
    /// Both ends count: with 0 to 3, a ratio of 1.78 or exactly 3 fits and 3.1 does not.
    /// </summary>
    public bool IsApplicable(float aspect) => _minAspectRatio <= aspect && aspect <= _maxAspectRatio;

    void IBeforeWrite.BeforeWrite()
    {
        // The missing name marks a profile as not filled in, so its range and list are overwritten
        // too. A named profile keeps its own values, even a null list.
        if (string.IsNullOrEmpty(_name))
        {
            _autoRotateOrientations = [.. s_allOrientations];
            _minAspectRatio = 0;
            _maxAspectRatio = 3;
            _name = nameof(ScreenAspectProfile);
        }
        _autoRotateOrientations?.Remove(ScreenOrientation.AutoRotation);
    }
}
