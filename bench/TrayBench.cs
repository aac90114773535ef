/*
 * Times a looping tray of 200 pictures, first while it scrolls by itself and then while a made-up
 * finger drags it again and again. Run opens the window, the content and the camera, has Make
 * build the tray and calls Measure once for each kind of scrolling. Measure runs its frames
 * through Frame, which first lets the given action move the finger and then waits for the picture.
 * The exit code is 0 if both measurements keep the time limit and allocate nothing.
 */
using System.Diagnostics;
using System.Globalization;
using Corvel.Cameras;
using Corvel.Engine;
using Corvel.Sprites;
using Corvel.TouchInput;
using Corvel.UI.Scrollers;

/// <summary>What a tray of 200 things costs while it scrolls by itself and under a finger, drawn in full. Needs the built content.</summary>
static class TrayBench
{
    const int Things = 200;
    const float Size = 116;
    const float Reach = 384;
    const double FrameLimit = 16.6;

    public static int Run(string content)
    {
        MainThread.Adopt();
        Log.ToConsole = false;
        using var window = new GameWindow("Bench", 1024, 768, offscreen: true);
        Assets.AddRoot(content);
        if (Assets.ByPath<CorvelSpriteAtlasData>("SpriteCollections/Tray/Icons/Ingredients") is not { } pictures)
        {
            Console.WriteLine($"There is no content in '{content}'.");
            return 1;
        }
        var camera = new SceneObject("Camera").Add<Camera>();
        (camera.IsMain, camera.Transform.Position) = (true, new Vector3(0, 0, -500));
        CameraManager.Instance.RegisterCamera("GUICamera", camera, false);
        TouchManager.PrewarmInstance();
        var tray = Make(pictures);
        for (int i = 0; i < 60; i++)
            FrameLoop.Run();

        tray.ScrollLoop(1136, true);
        bool good = Measure("scrolling by itself", () => { });
        // The loop has to stand still before the finger comes, or the second measurement would
        // hold both kinds of scrolling.
        tray.StopScroll();
        FrameLoop.Run();
        float y = -300;
        Inputs.ReportDown(1, new Vector2(512, 384 + y));
        // With &= the second measurement runs even when the first was too slow, so both lines are
        // printed.
        good &= Measure("under a finger", () =>
        {
            // The finger goes 20 a frame from -300. After 29 moves it is at 280; the thirtieth
            // step reaches 300, where it goes up and comes down again at -300 in the same frame.
            // So the dragging goes on however many frames Measure asks for.
            y += 20;
            if (y < 300)
                Inputs.ReportMove(1, new Vector2(512, 384 + y));
            else
            {
                Inputs.ReportUp(1, new Vector2(512, 384 + y));
                Inputs.ReportDown(1, new Vector2(512, 384 + (y = -300)));
            }
        });
        return good ? 0 : 1;
    }

    static ScrollItemController Make(CorvelSpriteAtlasData pictures)
    {
        // Stays inactive until the end of Make, so that nothing below it wakes before the tray has
        // its data, its clipping points and its finger area.
        var root = new SceneObject("Tray") { Active = false };
        var data = new SceneObject("Data", root).Add<ScrollData>();
        for (int i = 0; i < Things; i++)
        {
            // The names 000 to 199 serve as item ids and are therefore distinct. The pictures
            // start again from the first when the atlas has fewer than 200.
            var item = new SceneObject(i.ToString("D3", CultureInfo.InvariantCulture), data.Owner).Add<ScrollDataItem>();
            var sprite = (item.ToBeDisplayed = new SceneObject("Picture", item.Owner)).Add<CorvelSprite>();
            (item.ItemID, sprite.AtlasData, sprite.SpriteId) = (item.Name, pictures, i % pictures.SpriteCount);
        }
        Transform Point(float y)
        {
            var o = new SceneObject("Point", root);
            o.Transform.LocalPosition = new Vector3(0, y);
            return o.Transform;
        }
        var tray = new SceneObject("Scroller", root).Add<ScrollItemController>();
        (tray.IsVertical, tray.IsLoopable, tray.BeginClippingPoint, tray.EndClippingPoint, tray.InitialScrollData) = (
            true,
            true,
            Point(Reach),
            Point(-Reach),
            data
        );
        tray.FixedColliderSize = new Vector2(Size, Size);
        tray.FixedPadding = 4;
        tray.ScrollBehaviourType = ScrollItemBehaviour.Momentum;
        tray.LayerMask = "Default";
        var finger = new SceneObject("Finger", root).Add<ScrollTouchController>();
        (finger.ScrollItemController, finger.Transform.LocalPosition, finger.Owner.Add<BoxShape>().Size) = (
            tray,
            new Vector3(0, 0, -5),
            new Vector3(180, 2 * Reach, 1)
        );
        root.Active = true;
        return tray;
    }

    /// <summary>Over when the picture is: the driver draws beside the game.</summary>
    static unsafe void Frame(Action before)
    {
        // Runs inside the measured time, so what it costs or allocates counts too. That is why the
        // finger's action makes no objects of its own.
        before();
        FrameLoop.Run();
        fixed (byte* pixel = s_pixel)
            Graphics.Device.Read(0, new AreaInt(0, 0, 1, 1), pixel);
    }

    /// <summary>
    /// One array for all frames: a new one in each would itself be counted as garbage, and the
    /// limit there is zero.
    /// </summary>
    static readonly byte[] s_pixel = new byte[4];

    static bool Measure(string what, Action before)
    {
        for (int i = 0; i < 2000; i++)
            Frame(before); // once past everything: each thing is made ready when it first shows
        long garbage = GC.GetAllocatedBytesForCurrentThread();
        double best = double.MaxValue;
        for (int round = 0; round < 10; round++)
        {
            long start = Stopwatch.GetTimestamp();
            for (int i = 0; i < 50; i++)
                Frame(before);
            best = Math.Min(best, Stopwatch.GetElapsedTime(start).TotalMilliseconds / 50);
        }
        // 10 rounds of 50 frames are 500, and the division drops the rest, so fewer than 500 bytes
        // in all count as 0.
        garbage = (GC.GetAllocatedBytesForCurrentThread() - garbage) / 500;
        Console.WriteLine($"tray of {Things} things {what}: {best:0.00} ms, {garbage} bytes a frame (limit {FrameLimit} ms)");
        return best <= FrameLimit && garbage == 0;
    }
}
