/// <summary>A tool's sound: a beginning, a middle for as long as it takes, an end.</summary>
public class AudioLoop
{
    [Authored]
    SoundClip? _loopStart;

    [Authored]
    SoundClip? _loop;

    [Authored]
    SoundClip? _loopEnd;

    string _loopTag = "";

    bool IsPlaying => _loopTag.Length > 0 && !AudioManager.IsInstanceNull && AudioManager.Instance!.IsLoopingSFXPlaying(_loopTag);

    public void PLay(string tag)
    {
        if (IsPlaying)
            return;
        _loopTag = tag;
        AudioManager.Instance?.PlayLoopingSFX(tag, _loopStart, _loop, _loopEnd, 1, false);
    }

    public void Stop()
    {
        if (IsPlaying)
            AudioManager.Instance!.StopLoopingSFX(_loopTag, false);
    }
}
