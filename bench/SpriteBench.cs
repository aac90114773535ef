/*
 * Times the opening of each sprite atlas in the content, then builds 50 characters with ten
 * animated sprites each and times whole frames of them. Run does everything in order: it opens the
 * atlases, hangs the sprites below the characters that Character makes, wakes them, runs frames to
 * settle and only then measures. Character leaves its animators in the shared list, by which Run
 * later starts and checks them. The result is an exit code: 0 when time, memory and the slowest
 * atlas keep their limits, else 1.
 */
using System.Diagnostics;
using Corvel.Animations;
using Corvel.Engine;
using Corvel.Sprites;
using Corvel.Sprites.Animations;

/// <summary>How long atlases take to open, and what 500 animated sprites cost in a frame. Needs the built content.</summary>
static class SpriteBench
{
    const int Sprites = 500;
    /// <summary>
    /// Has to divide Sprites evenly: 500 / 50 gives ten parts to a character, and both the clip and
    /// the grouping in Run count on that.
    /// </summary>
    const int Animators = 50;
    const double FrameLimit = 2;
    const double AtlasLimit = 20;

    static readonly List<CorvelAnimator> animators = [];

    /// <summary>Its parts are added before it wakes.</summary>
    static SceneObject Character()
    {
        var character = new SceneObject("Character") { Active = false };
        var state = new GraphState
        {
            Name = "Dance",
            Hash = StateGraph.HashOf("Dance"),
            Clip = MotionBench.Dance(Sprites / Animators),
        };
        character.Add<StatePlayer>().Graph = new StateGraph
        {
            Parameters = [new("Dance", ParameterKind.Trigger, 0)],
            Layers =
            [
                new GraphLayer
                {
                    States = [state],
                    Passages = [new GraphPassage { To = state, Conditions = [new(0, Comparison.IsOn, 0)] }],
                },
            ],
        };
        animators.Add(character.Add<CorvelAnimator>());
        return character;
    }

    public static int Run(string content)
    {
        MainThread.Adopt();
        Log.ToConsole = false;
        Assets.AddRoot(content);
        var atlases = new List<(double Time, CorvelSpriteAtlasData Atlas)>();
        // Only paths that have a .template.xml count as atlases. The list is complete before the
        // first one is opened, so the search is not in the measured times.
        foreach (string path in Assets.Roots[0].At("Sprites").Where(p => Assets.FileAt(p, ".template.xml") is not null).ToArray())
        {
            long start = Stopwatch.GetTimestamp();
            if (Assets.ByPath<CorvelSpriteAtlasData>(path) is { } atlas)
                atlases.Add((Stopwatch.GetElapsedTime(start).TotalMilliseconds, atlas));
        }
        if (atlases.Count == 0)
        {
            Console.WriteLine($"There is no content in '{content}'.");
            return 1;
        }
        var slowest = atlases.Skip(1).MaxBy(a => a.Time); // the first one pays for the reader itself
        Console.WriteLine(
            $"{atlases.Count} atlases: {atlases.Sum(a => a.Time):0.0} ms, slowest {slowest.Atlas.Name} with {slowest.Atlas.SpriteCount} sprites {slowest.Time:0.0} ms (limit {AtlasLimit} ms)"
        );

        SceneObject character = null!;
        for (int i = 0; i < Sprites; i++)
        {
            // Each tenth sprite begins a new character: sprite 23 becomes Part3 of the third one.
            // The part names start again from Part0 in each character, so one clip can serve them
            // all.
            if (i % (Sprites / Animators) == 0)
                character = Character();
            var atlas = atlases[i % atlases.Count].Atlas;
            var sprite = new SceneObject("Part" + i % (Sprites / Animators), character).Add<CorvelAnimatedSprite>();
            var clip = new CorvelSpriteAnimationClip { FPS = 60 }; // a new picture in every frame
            for (int f = 0; f < 12; f++)
                clip.ClipFrames.Add(new CorvelSpriteAnimationFrame(atlas, f % atlas.SpriteCount));
            var data = sprite.Owner.Add<CorvelSpriteAnimationData>();
            data.AnimationClips.Add(clip);
            sprite.AnimationData = data;
            sprite.Play(0);
        }
        // Characters wake only here, when all their parts hang below them.
        foreach (var animator in animators)
        {
            animator.Owner.Active = true;
            animator.Play("Dance");
        }
        // What is done only once, such as compiling and first use, is over before anything is
        // measured.
        for (int i = 0; i < 300; i++)
            FrameLoop.Run(false);
        // Without this a dance that never began would pass as a very fast one.
        if (!animators.TrueForAll(a => a.IsPlaying("Dance")))
        {
            Console.WriteLine("The animators do not play.");
            return 1;
        }
        long garbage = GC.GetAllocatedBytesForCurrentThread();
        double best = double.MaxValue;
        for (int round = 0; round < 20; round++)
        {
            long start = Stopwatch.GetTimestamp();
            for (int i = 0; i < 50; i++)
                FrameLoop.Run(false);
            // The best of 20 rounds counts, each the average of 50 frames, so a disturbance from
            // outside spoils one round and not the result.
            best = Math.Min(best, Stopwatch.GetElapsedTime(start).TotalMilliseconds / 50);
        }
        // 20 rounds of 50 frames are 1000 frames. The division drops the rest: 999 bytes in all
        // still count as 0 a frame.
        garbage = (GC.GetAllocatedBytesForCurrentThread() - garbage) / 1000;
        Console.WriteLine(
            $"{Sprites} animated sprites, each with a new picture, moved by {Animators} animators: {best:0.000} ms, {garbage} bytes a frame (limit {FrameLimit} ms)"
        );
        return best <= FrameLimit && garbage == 0 && slowest.Time <= AtlasLimit ? 0 : 1;
    }
}
