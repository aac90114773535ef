/*
 * Checks how cameras map between screen and world, how a painter's bounds follow its transform,
 * and in which order cameras draw. Bounds are read straight after each change with no frame in
 * between, while the drawing order is gathered over two host frames through the Drawn event.
 */
namespace Corvel.Engine.Tests.Drawing;

public sealed class CameraTests : IDisposable
{
    readonly TestHost host = new();

    public void Dispose() => host.Dispose();

    [Fact]
    public void Screen_points_lead_to_world_places_and_back()
    {
        var camera = new SceneObject("Camera").Add<Camera>();
        camera.Transform.Position = new Vector3(0, 0, -500);
        Assert.True(new Vector3(-512, -384, -500) == camera.ScreenToWorld(Vector3.Zero));
        // The third number is the distance from the camera: 0 - (-500) = 500.
        Assert.True(new Vector3(1024, 768, 500) == camera.WorldToScreen(new Vector3(512, 384)));
        camera.Target = new TargetTexture(100, 50);
        // The aspect comes from the target, 100 / 50 = 2, while the screen rectangle stays that of
        // the window.
        Assert.Equal((2f, new Area(0, 0, 1024, 768)), (camera.Aspect, camera.ScreenRect));
        camera.Target = null;
        Window.Aspect = 16 / 9f;
        // The height stays 768, and 768 * 16 / 9 = 1365.3 ends as 1366.
        Assert.Equal(1366, Window.Width);
        camera.Viewport = new Area(0.25f, 0, 0.5f, 1);
        // The viewport spans 0.25 to 0.75 of the width, so its middle is 1366 * 0.5 = 683.
        Assert.True(new Vector3(683, 384, 500) == camera.WorldToScreen(Vector3.Zero));
    }

    [Fact]
    public void Bounds_follow_in_the_same_call()
    {
        var painter = new SceneObject("a").Add<MeshPainter>();
        painter.Get<MeshHolder>()!.Mesh = Mesh.Quad(10, 20);
        painter.Transform.Position = new Vector3(5, 5);
        painter.Transform.LocalAngle = 90;
        Assert.True(new Vector3(20, 10) == painter.Bounds.Size);
        painter.Transform.LocalScale = new Vector3(-2, 1, 1);
        // After the quarter turn the local width lies along Y: 10 * 2 = 20, and the mirroring
        // minus leaves the size positive.
        Assert.True(new Vector3(20, 20) == painter.Bounds.Size);
        painter.Owner.Active = false;
        Assert.True(new Vector3(5, 5) == painter.Bounds.Center);
    }

    sealed class PictureCounter : Component
    {
        public int Pictures;

        protected internal override void OnCameraDrawn() => Pictures++;
    }

    [Fact]
    public void Cameras_draw_by_depth_then_in_order_of_enabling_and_tell_it_without_a_device_too()
    {
        List<string> drawn = [];
        Camera Add(string name, float depth)
        {
            var camera = new SceneObject(name).Add<Camera>();
            camera.Depth = depth;
            camera.Drawn += () => drawn.Add(name);
            return camera;
        }
        var first = Add("a", 1);
        Add("b", 0);
        Add("c", 1);
        var witness = first.Owner.Add<PictureCounter>();
        host.Frame();
        // Enabling again puts "a" behind "c", which has the same depth, so "bac" is followed by
        // "bca".
        first.Enabled = false;
        first.Enabled = true;
        host.Frame();
        Assert.Equal("bacbca", string.Concat(drawn));
        first.Enabled = false;
        first.Draw();
        // Two frames and one direct Draw, which works on a disabled camera too.
        Assert.Equal(3, witness.Pictures);
    }
}
