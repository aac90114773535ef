/*
 * Times frames in which three strokes are drawn on each of two canvases and tested against their
 * check points. Run opens an offscreen window, has Sheet build both canvases with their
 * evaluations, lets 30 frames pass and then draws along the curve that At gives. Each frame ends
 * with a pixel read back, so the drawing is in its time. The exit code is 0 only if the best time
 * is within the limit and no memory was allocated.
 */
using System.Diagnostics;
using Corvel.Cameras;
using Corvel.Engine;
using Corvel.Gameplay.Drawing;
using Corvel.Gameplay.Drawing.Evaluation;
using Canvas = Corvel.Gameplay.Drawing.Canvas;

/// <summary>Three strokes a frame on each of two canvases of 1024 x 1024, with the coverage of 2,500 points, drawn in full.</summary>
static class StrokeBench
{
    const double FrameLimit = 16.6;
    const int Frames = 240;
    const int Strokes = 3;

    public static unsafe int Run()
    {
        MainThread.Adopt();
        using var window = new GameWindow("Bench", 1024, 768, 4f / 3, offscreen: true);
        var camera = new SceneObject("Camera").Add<Camera>();
        (camera.IsMain, camera.Transform.Position) = (true, new Vector3(0, 0, -500));
        CameraManager.Instance.MainCamera = camera;
        (Canvas Canvas, CanvasEvaluation Surface)[] sheets = [Sheet(0), Sheet(1)];
        for (int i = 0; i < 30; i++)
            FrameLoop.Run();

        byte[] pixel = new byte[4];
        var times = new double[Frames];
        long garbage = 0;
        // The 60 frames below zero draw and test like the others but are not recorded; the count
        // of bytes starts at frame 0.
        for (int i = -60; i < Frames; i++)
        {
            if (i == 0)
                garbage = GC.GetAllocatedBytesForCurrentThread();
            long start = Stopwatch.GetTimestamp();
            foreach (var (canvas, surface) in sheets)
                for (int s = 0; s < Strokes; s++)
                {
                    // Strokes join end to end: frame 1 goes through points 3, 4, 5 and 6, and
                    // frame 2 goes on from 6.
                    Vector2 from = At(i * Strokes + s);
                    Vector2 to = At(i * Strokes + s + 1);
                    canvas.RenderLine(from + new Vector2(512, 512), to + new Vector2(512, 512));
                    // The canvas has 1024 pixels on a quad scaled to 512, so a way in pixels is
                    // half as long in the scene. RenderLine counts from a corner, hence its 512;
                    // here the middle is zero.
                    surface.TestHits(from / 2, to / 2, "Pink", true);
                }
            FrameLoop.Run();
            // Reading a pixel makes the processor wait until the picture is drawn; without it only
            // the handing over of the work would be timed.
            fixed (byte* at = pixel)
                Graphics.Device.Read(0, new AreaInt(0, 0, 1, 1), at);
            if (i >= 0)
                times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
        garbage = (GC.GetAllocatedBytesForCurrentThread() - garbage) / Frames;
        // 240 frames make 12 groups of 20, and the group with the lowest average counts.
        double best = times.Chunk(20).Min(Enumerable.Average);
        Console.WriteLine(
            $"{sheets[0].Surface.CheckPointCount} points a canvas, {Strokes} strokes on each: {best:0.0} ms, {garbage} bytes a frame (limit {FrameLimit} ms, 0 bytes)"
        );
        return best <= FrameLimit && garbage == 0 ? 0 : 1;
    }

    static Vector2 At(int i) => new(MathF.Cos(i / 9f) * 400, MathF.Sin(i / 7f) * 400);

    static (Canvas, CanvasEvaluation) Sheet(int number)
    {
        var shown = new SceneObject("Canvas");
        shown.Transform.Position = new Vector3(0, 0, number);
        shown.Transform.LocalScale = new Vector3(512, 512, 1);
        shown.Add<UnitQuad>();
        shown.Get<MeshPainter>()!.SharedMaterial = new Material();
        var canvas = shown.Add<Canvas>();
        canvas.CanvasSize = 1024;
        canvas.BrushTexture = Texture.White;
        canvas.BrushScale = 0.1f;
        var surface = new SceneObject("Surface").Add<CanvasEvaluation>();
        surface.Canvas = canvas;
        surface.CompleteRatio = 2;
        surface.IsGeneratePointsAtStart = false;
        surface.BrushWidthApproximation = 50;
        surface.Owner.Add<BoxShape>().Size = new Vector3(490, 490, 1);
        // Made by hand, since making them at the start is turned off, and only after canvas, brush
        // width and shape are set.
        surface.GenerateCheckpoints();
        return (canvas, surface);
    }
}
