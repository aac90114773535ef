/*
 * Shows the blender jar at the last frame of its end clip, on start and after a Reset; without a
 * player or that clip it does nothing.
 */
namespace Corvel.QZB;

/// <summary>The jar of a blender that has done its work.</summary>
public class SpoonBowlBlender : SpoonBowl
{
    public const string END_ANIMATION_NAME = "mix_end";

    public ClipPlayer? m_Animation;
    public string m_EndAnimationName = END_ANIMATION_NAME;

    protected override void OnStart() => Reset();

    public override void Reset()
    {
        if (m_Animation == null || m_Animation[m_EndAnimationName] is not { } end)
            return;
        m_Animation.Play(m_EndAnimationName);
        end.Time = end.Length;
    }
}
