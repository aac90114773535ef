namespace Corvel.Engine;

/// <summary>A state while a layer is in it, or on the way into it.</summary>
sealed class StateVisit(StatePlayer player, GraphState state, StateBehaviour[] behaviours, double time, bool isShownFirst)
{
    double time = time; // in passes
    bool isFresh = isShownFirst;
    bool begins = true;
    Clip? clip;
    ClipBinding? binding;

    public GraphState State => state;
    public StateBehaviour[] Behaviours => behaviours;

    public void Take(Clip? newClip, ClipBinding? newBinding)
    {
        if (ReferenceEquals(clip, newClip))
            return;
        clip = newClip;
        binding = newBinding;
        binding?.Restart();
    }

    bool Loops => clip?.Wrap is ClipWrap.Loop or ClipWrap.PingPong;
    float Speed => state.Speed * (state.SpeedParameter >= 0 ? player.ValueAt(state.SpeedParameter) : 1) * player.Speed;
    public double Time => state.TimeParameter >= 0 ? player.ValueAt(state.TimeParameter) : time;
    public StateInfo Info => new(state.Hash, state.FullHash, (float)Time, Loops, clip?.Length ?? 0, Speed);

    /// <summary>Moves on and calls the events of the clip. A time that a parameter sets calls none.</summary>
    public void Advance(float delta)
    {
        float speed = Speed;
        float length = clip?.Length ?? 0;
        bool stands = isFresh || speed == 0;
        isFresh = false;
        if (stands)
            return;
        double from = time;
        time += delta * speed / (length > 0 ? length : 1);
        if (clip is null || state.TimeParameter >= 0)
            return;
        bool first = begins;
        begins = false;
        ClipEvents.Fire(player, clip, clip.Wrap, from * length, time * length, first, speed < 0);
    }

    /// <summary>Shares of 0 to 1 are shown as they are, so that 1 is the last pose of a looping clip too.</summary>
    public void Pose(float weight, bool steps)
    {
        if (binding is null || weight <= 0)
            return;
        double passes = Time;
        double share = passes is >= 0 and <= 1
            ? passes
            : clip!.Wrap switch
            {
                ClipWrap.Loop => passes - Math.Floor(passes),
                ClipWrap.PingPong => 1 - Math.Abs(passes - Math.Floor(passes / 2) * 2 - 1),
                _ => Math.Clamp(passes, 0, 1),
            };
        binding.Pose((float)(share * clip!.Length), weight, steps);
    }
}
