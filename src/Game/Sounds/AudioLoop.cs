/// <summary>A tool's sound: a beginning, a middle for as long as it takes, an end.</summary>
[Authored]
public class AudioLoop
{
    [Authored]
    SoundClip? _loopStart;

    [Authored]
    SoundClip? _loop;

    [Authored]
    SoundClip? _loopEnd;

    public void PLay(Component tool) => tool.StartLoop(tool.Name, _loopStart, _loop, _loopEnd);

    public void Stop(Component tool) => tool.StopLoop(tool.Name);
}
