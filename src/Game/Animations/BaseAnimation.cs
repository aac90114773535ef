using Corvel.Sprites.Animations;

namespace Corvel.QZB;

/// <summary>One way to play frames of sprites and named clips.</summary>
public class BaseAnimation : Subject
{
    public delegate void AnimationEnded(string animationName);
    public AnimationEnded? m_OnAnimationEnd;
    protected string m_CurrentAnimation = "";

    public virtual void Play() { }

    public virtual void Play(string animationName) { }

    public virtual void Stop() { }

    public virtual bool IsPlaying() => false;

    public virtual bool IsPlaying(string animationName) => false;

    protected virtual void OnAnimationEnded(string animationName)
    {
        m_CurrentAnimation = "";
        m_OnAnimationEnd?.Invoke(animationName);
    }
}

static class SpriteClips
{
    public static int IdOf(this CorvelAnimatedSprite sprite, string name) =>
        sprite.AnimationData is { } data ? data.GetClipIdByName(name) : -1;
}
