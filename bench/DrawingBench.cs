/*
 * Measures what a frame of sprites costs the processor, then stamps on canvases and a screen of
 * masked stickers. Run first starts a child process for the sprite figures, then opens an
 * offscreen window for the rest. Report prints each figure and adds to a shared count of failures
 * when it is above its limit. That count is also the child's exit code, which is how it gets into
 * the parent's sum.
 */
using System.Diagnostics;
using Corvel.Engine;

/// <summary>
/// What drawing costs the processor. The first figures run in a process of its own, without the driver's work: they compare the scene
/// with the plain sprites of a small library. Their limits lie about a third above what a quiet machine shows. The last
/// ones draw in full, in software if there is no card; other work on the machine then shows in them.
/// </summary>
static class DrawingBench
{
    /// <summary>
    /// Moves a sprite by the same rule as the loop in Sprites, but from a component, so the two
    /// results differ by the cost of a component's call.
    /// </summary>
    sealed class Mover : Component
    {
        public Vector3 Speed;

        protected internal override void OnFrame() => Transform.LocalPosition = Bounced(Transform.LocalPosition, ref Speed);
    }

    const int GarbageLimit = 8; // bytes; something small every second is no matter

    static int failures;

    public static int Run()
    {
        failures += WithoutDriver("drawing-without-driver");
        using var window = Open();
        Console.WriteLine(Graphics.Device.Facts);
        Stamps();
        Screens();
        return failures;
    }

    /// <summary>Another measurement in a process of its own, in which drawing ends at the driver.</summary>
    public static int WithoutDriver(string call)
    {
        var child = new ProcessStartInfo(Environment.ProcessPath!, [call]);
        // Mesa's Gallium drivers read this variable and drop the drawing commands, which leaves
        // the cost on this side of the driver.
        child.Environment["GALLIUM_NOOP"] = "1";
        using var process = Process.Start(child)!;
        process.WaitForExit();
        return process.ExitCode;
    }

    public static int RunWithoutDriver()
    {
        MainThread.Adopt();
        Log.ToConsole = false;
        Graphics.Device = new NoGraphics { IsReal = true };
        const int Many = 50_000;
        var places = Places(Many);
        // Places uses a fixed seed, so the plain sprites start where the scene objects do and have
        // the same speeds.
        var plain = new PlainSprites(places.Select(p => (p.At.X, p.At.Y, p.Speed.X, p.Speed.Y)));
        double bare = Best(plain.Frame, 200);
        Console.WriteLine($"{Many} plain sprites in a plain loop: {bare:0.00} ms");
        // Given as a multiple of the plain loop, which makes the limit depend less on the machine:
        // 0.90 ms against 0.50 ms is 1.8 and passes.
        Report($"{Many} moving scene objects, times the plain loop", Sprites(Many, false, 1) / bare, 1.9);
        Report("the same with 1000 depths", Sprites(Many, false, 1000) / bare, 1.9);
        Report("the same, each moved by a component", Sprites(Many, true, 1) / bare, 3);
        // Too few sprites for the plain loop to compare with, so the limit is in milliseconds.
        Report("500 moving sprites, ms", Sprites(500, false, 1), 0.02);
        return failures;
    }

    static GameWindow Open()
    {
        MainThread.Adopt();
        Log.ToConsole = false;
        return new GameWindow("Bench", 1024, 768, offscreen: true);
    }

    /// <summary>
    /// A value equal to the limit still passes.
    /// </summary>
    static void Report(string what, double value, double limit)
    {
        Console.WriteLine($"{what}: {value:0.00} (limit {limit:0.##}){(value > limit ? "  TOO MUCH" : "")}");
        if (value > limit)
            failures++;
    }

    /// <summary>Milliseconds of the fastest call: other work on the machine only ever adds.</summary>
    static double Best(Action call, int calls = 2000)
    {
        // Calls that aren't timed, so that compiling and first allocations are over.
        for (int i = 0; i < 200; i++)
            call();
        long best = long.MaxValue;
        for (int i = 0; i < calls; i++)
        {
            long start = Stopwatch.GetTimestamp();
            call();
            best = Math.Min(best, Stopwatch.GetTimestamp() - start);
        }
        // Turns ticks into milliseconds: at 10,000,000 ticks a second, 25,000 ticks are 2.5 ms.
        return best * 1000.0 / Stopwatch.Frequency;
    }

    /// <summary>
    /// Lets a sprite go past the edge by one step and then turns it round: from 499 with speed 3 it
    /// gets to 502, the speed becomes -3, and the next call is back at 499. The caller has to keep
    /// the changed speed, hence the ref.
    /// </summary>
    static Vector3 Bounced(Vector3 at, ref Vector3 speed)
    {
        at += speed;
        if (MathF.Abs(at.X) > 500)
            speed.X = -speed.X;
        if (MathF.Abs(at.Y) > 380)
            speed.Y = -speed.Y;
        return at;
    }

    static (Vector3 At, Vector3 Speed)[] Places(int count)
    {
        var random = new System.Random(3);
        var all = new (Vector3, Vector3)[count];
        // The upper bound of Next is exclusive, so speeds run from -3 to 3, and some sprites stand
        // still.
        for (int i = 0; i < count; i++)
            all[i] = (new Vector3(random.Next(-500, 500), random.Next(-380, 380)), new Vector3(random.Next(-3, 4), random.Next(-3, 4)));
        return all;
    }

    static double Sprites(int count, bool byComponents, int depths)
    {
        var root = new SceneObject("Sprites");
        var camera = root.Add<Camera>();
        camera.Transform.Position = new Vector3(0, 0, -500);
        var material = new Material { MainTexture = Texture.White };
        var places = Places(count);
        var transforms = new Transform[count];
        for (int i = 0; i < count; i++)
        {
            var sprite = new SceneObject("Sprite", root);
            // Adding the painter has to bring a MeshHolder with it, as the next line takes one for
            // granted.
            sprite.Add<MeshPainter>().SharedMaterial = material;
            sprite.Get<MeshHolder>()!.Mesh = Mesh.Quad(8, 8);
            // With 1000 depths the sprites get 0, 7, 14 and so on. As 7 and 1000 share no factor,
            // 1000 sprites in a row have 1000 different depths, not in the order of creation. With
            // one depth the remainder is 0 for each.
            sprite.Transform.LocalPosition = places[i].At + new Vector3(0, 0, i * 7 % depths);
            if (byComponents)
                sprite.Add<Mover>().Speed = places[i].Speed;
            transforms[i] = sprite.Transform;
        }
        void Frame()
        {
            // Moving the sprites is part of the measured frame here, as it is in the component's
            // case.
            if (!byComponents)
                for (int i = 0; i < transforms.Length; i++)
                    transforms[i].LocalPosition = Bounced(transforms[i].LocalPosition, ref places[i].Speed);
            FrameLoop.Run();
        }
        double time = Best(Frame, count > 1000 ? 200 : 2000);
        // Counted after Best, when the warm-up has made its allocations. The division by 100
        // frames drops the remainder, so 899 bytes give 8 and pass, 900 give 9 and don't.
        long before = GC.GetAllocatedBytesForCurrentThread();
        for (int i = 0; i < 100; i++)
            Frame();
        long garbage = GC.GetAllocatedBytesForCurrentThread() - before;
        Report($"bytes of garbage in a frame of {count} sprites", garbage / 100, GarbageLimit);
        // Otherwise the next call would also draw these sprites.
        EngineObject.DestroyNow(root);
        return time;
    }

    /// <summary>Lines of a finger over four canvases: 500 stamps of 64 pixels, in 50 calls, three to a canvas.</summary>
    static void Stamps()
    {
        var canvases = new TargetTexture[4];
        for (int i = 0; i < canvases.Length; i++)
            canvases[i] = new TargetTexture(1024, 1024);
        var brush = new Material { MainTexture = Texture.White, Color = new Color(1, 0.5f, 0, 0.5f) };
        // Four corners a stamp, so ten stamps a call; 50 calls make the 500.
        var corners = new Vertex[40];
        byte[] end = new byte[4];
        int step = 0;
        Report(
            "500 stamps of 64 pixels into canvases of 1024, ms",
            Best(
                () =>
                {
                    for (int line = 0; line < 50; line++)
                    {
                        for (int i = 0; i < corners.Length; i += 4)
                        {
                            // A stamp moves 3 pixels on and starts again at 960, so that its 64
                            // pixels end within the canvas's 1024. The row moves down by one after
                            // seven stamps. The counter runs on between calls.
                            float x = (step++ * 3) % 960;
                            float y = step / 7 % 960;
                            corners[i] = new Vertex(x, y, 0, 0, uint.MaxValue);
                            corners[i + 1] = new Vertex(x + 64, y, 1, 0, uint.MaxValue);
                            corners[i + 2] = new Vertex(x, y + 64, 0, 1, uint.MaxValue);
                            corners[i + 3] = new Vertex(x + 64, y + 64, 1, 1, uint.MaxValue);
                        }
                        Paint.Quads(canvases[line / 3 % canvases.Length], brush, corners);
                    }
                    foreach (var canvas in canvases)
                        Finish(canvas, end);
                },
                200
            ),
            12
        );
    }

    /// <summary>
    /// Reads one pixel back, which can't be answered before the drawing into the target is done.
    /// Without it the time would cover little more than handing over the commands. The array must
    /// have room for that pixel.
    /// </summary>
    static unsafe void Finish(TargetTexture target, byte[] end)
    {
        fixed (byte* p = end)
            Graphics.Device.Read(target.Target, new AreaInt(0, 0, 1, 1), p);
    }

    /// <summary>A background and fifty masked stickers, each with values of its own.</summary>
    static unsafe void Screens()
    {
        var root = new SceneObject("Scene");
        root.Add<Camera>().Transform.Position = new Vector3(0, 0, -500);
        void Add(float width, float height, Vector3 at, Material material)
        {
            var painter = new SceneObject("Part", root).Add<MeshPainter>();
            painter.Get<MeshHolder>()!.Mesh = Mesh.Quad(width, height);
            painter.SharedMaterial = material;
            painter.Transform.LocalPosition = at;
        }
        // The background lies at 510, behind the stickers, whose depths run from 451 to 500.
        Add(
            1366,
            768,
            new Vector3(0, 0, 510),
            new Material
            {
                MainTexture = new Texture(1366, 768, Enumerable.Repeat((byte)255, 1366 * 768 * 4).ToArray()) { IsOpaque = true },
            }
        );
        var mask = new Texture(512, 512, Enumerable.Repeat((byte)255, 512 * 512 * 4).ToArray());
        var stickers = new List<Material>();
        for (int i = 0; i < 50; i++)
        {
            var sticker = new Material(Shaders.ByName("Corvel Studios/World Space Mask")!) { MainTexture = Texture.White };
            sticker.SetTexture("_MaskTex", mask);
            sticker.SetVector("_MaskSize", new Vector4(800, 600));
            stickers.Add(sticker);
            // Ten columns and five rows, each sticker at a depth of its own: number 23 is in
            // column 3 of row 2, at -130, 0 and 477.
            Add(96, 96, new Vector3(i % 10 * 90 - 400, i / 10 * 100 - 200, 500 - i), sticker);
        }
        byte[] end = new byte[4];
        // Looked up once, so the frames don't pay for finding it by name.
        int center = Shaders.Property("_MaskCenter");
        Report(
            "a screen with 50 masked stickers, ms",
            Best(
                () =>
                {
                    foreach (var sticker in stickers)
                        sticker.SetVector(center, new Vector4(Time.FrameCount % 5, 0));
                    FrameLoop.Run();
                    fixed (byte* p = end)
                        Graphics.Device.Read(0, new AreaInt(0, 0, 1, 1), p);
                },
                200
            ),
            4
        );
        EngineObject.DestroyNow(root);
    }
}
