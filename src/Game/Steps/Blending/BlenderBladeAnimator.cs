/*
 * Plays a start clip when the blades begin to turn and an end clip on each stop. A flag swallows
 * repeated starts, so callers may report every movement without the clip beginning again; stops
 * are not filtered.
 */
namespace Corvel.QZB;

/// <summary>The blades in the jar: they spin while the child blends.</summary>
public class BlenderBladeAnimator : Component
{
    public ClipPlayer? m_BlenderBladeAnimation;
    public string m_BlenderBladeStartAnimation = "";
    public string m_BlenderBladeEndAnimation = "";
    bool _isSpinning;

    void Play(string clip)
    {
        if (m_BlenderBladeAnimation != null && clip.Length > 0)
            m_BlenderBladeAnimation.Play(clip);
    }

    public void OnStartBlenderBladeAnimation()
    {
        if (!_isSpinning)
            Play(m_BlenderBladeStartAnimation);
        _isSpinning = true;
    }

    public void OnStopBlenderBladeAnimation()
    {
        Play(m_BlenderBladeEndAnimation);
        _isSpinning = false;
    }
}
