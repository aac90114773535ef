using Corvel.Audio;

namespace Corvel.UI;

public class SoundButtonEffect : CUIButtonEffect
{
    [Authored]
    SoundClip? _pressedSoundEffect;

    [Authored]
    SoundClip? _releasedSoundEffect;

    public SoundClip? PressedSoundEffect
    {
        get => _pressedSoundEffect;
        set => _pressedSoundEffect = value;
    }
    public SoundClip? ReleasedSoundEffect
    {
        get => _releasedSoundEffect;
        set => _releasedSoundEffect = value;
    }

    static void Play(SoundClip? clip)
    {
        if (clip != null)
            AudioManager.Instance?.PlayUISFX(clip, true);
    }

    protected override void OnButtonPressed(ICUIButton button)
    {
        base.OnButtonPressed(button);
        Play(_pressedSoundEffect);
    }

    protected override void OnButtonReleased(ICUIButton button)
    {
        base.OnButtonReleased(button);
        Play(_releasedSoundEffect);
    }
}
