/*
 * Checks that Hits and the colliders themselves answer by true shape and by the transform as it is
 * now. Shape puts a collider on a new object, and Along and At run a query and return the names it
 * found as text. Both fill the same list, which a query empties first, so an answer must be read
 * before the next query. No test steps a frame, so a change of place, size or parent has to count
 * at once.
 */
namespace Corvel.Engine.Tests.Motion;

public sealed class ColliderTests : IDisposable
{
    readonly TestHost host = new();
    readonly List<Hit> hits = [];

    public void Dispose() => host.Dispose();

    T Shape<T>(string name, float x = 0, float y = 0, float z = 0)
        where T : Collider
    {
        var shape = new SceneObject(name).Add<T>();
        shape.Transform.Position = new Vector3(x, y, z);
        return shape;
    }

    /// <summary>
    /// The ray starts at z -500, so a distance less 500 is the z of the surface that was hit.
    /// </summary>
    string Along(float x, float y)
    {
        Hits.Along(new Ray(new Vector3(x, y, -500), Vector3.Forward), Layers.DefaultRays, hits);
        return string.Join(" ", hits.Select(h => $"{h.Transform.Name}{h.Distance:0}"));
    }

    string At(float x, float y)
    {
        Hits.At(x, y, LayerMask.Everything, hits);
        return string.Join(" ", hits.Select(h => h.Transform.Name));
    }

    [Fact]
    public void Rays_meet_the_true_shapes_the_nearest_first()
    {
        var stick = Shape<BoxShape>("stick", z: 10);
        stick.Size = new Vector3(100, 2, 4);
        var mesh = Shape<MeshShape>("triangle", z: 50);
        mesh.Mesh = new Mesh { Vertices = [Vector3.Zero, new Vector3(40, 0), new Vector3(0, 40)], Triangles = [0, 1, 2] };
        // The stick lies at z 10 and is 4 deep, so its front is at 8 and the distance 508. The
        // point (0, 0) is a corner of the triangle and counts as a hit.
        Assert.Equal("stick508 triangle550", Along(0, 0));
        Assert.Equal("stick508 triangle550", Along(30, 0));
        Assert.Equal("", Along(30, 30));
        stick.Transform.LocalAngle = 45;
        // Turned by 45 degrees the stick's bounds reach about 36 to each side. They hold (30, 0)
        // as well, but the stick itself does not.
        Assert.Equal("stick508", Along(30, 30));
        Assert.Equal("triangle550", Along(30, 0));
        // Without depth the stick is still hit, now at its middle, z 10.
        stick.Transform.LocalScale = new Vector3(1, 1, 0);
        Assert.Equal("stick510", Along(30, 30));
        mesh.Mesh = null;
        mesh.Owner.Layer = Layers.ByName("IgnoreRays");
        Assert.Equal("", Along(30, 0));
    }

    [Fact]
    public void Flat_shapes_hold_with_turn_scale_offset_and_holes()
    {
        var box = Shape<FlatBox>("box", x: 100);
        box.Size = new Vector2(10, 2);
        box.Offset = new Vector2(5, 0);
        box.Transform.LocalAngle = 90;
        box.Transform.LocalScale = new Vector3(2, 2); // without depth
        var ring = Shape<FlatPolygon>("ring");
        ring.SetPath(0, [new(-10, -10), new(10, -10), new(10, 10), new(-10, 10)]);
        ring.SetPath(1, [new(-5, -5), new(5, -5), new(5, 5), new(-5, 5)]);
        // The offset box spans 0 to 10 along its own x, doubled by the scale and turned upright: x
        // from 98 to 102, y from 0 to 20. Edges and corners belong to it. In the ring the second
        // path cuts a hole, so (0, 0) finds nothing.
        Assert.Equal(("box", "box", "", ""), (At(100, 0), At(102, 20), At(103, 10), At(100, -1)));
        Assert.Equal(("ring", "ring", "", ""), (At(7, 0), At(10, 10), At(0, 0), At(11, 0)));
        Assert.Equal(new Vector3(20, 20, 0), ring.Bounds.Size);
        // An inactive shape is neither hit nor contains a point, but it still tells its bounds.
        ring.Owner.Active = false;
        Assert.Equal("", At(7, 0));
        Assert.Equal(new Vector3(20, 20, 0), ring.Bounds.Size);
        Assert.False(ring.Contains(new Vector3(7, 0)));
    }

    [Fact]
    public void Bounds_follow_every_change_at_once()
    {
        var box = Shape<BoxShape>("box");
        var parent = new SceneObject("p");
        parent.Transform.Position = new Vector3(10, 0);
        box.Transform.LocalScale = new Vector3(4, 2, 1);
        Assert.Equal(new Vector3(4, 2, 1), box.Bounds.Size);
        // With false the local values are kept, so the box moves along to its new parent's place
        // at x 10.
        box.Transform.MoveUnder(parent.Transform, false);
        Assert.Equal(new Vector3(10, 0), box.Bounds.Center);
        parent.Transform.LocalScale = new Vector3(2, 2, 2);
        // The width is 4 * 2 = 8, so the right side is at 10 + 4.
        Assert.Equal(new Vector3(14, 0), box.Nearest(new Vector3(99, 0)));
    }

    [Fact]
    public void Colliders_answer_with_their_present_place()
    {
        var box = new SceneObject("box").Add<BoxShape>();
        box.Size = new Vector3(10, 10, 10);
        box.Transform.Position = new Vector3(100, 0, 5);
        var polygon = new SceneObject("polygon").Add<FlatPolygon>();
        polygon.SetPath(0, [new(0, 0), new(10, 0), new(0, 10)]);
        polygon.Transform.LocalAngle = 90;
        Hits.Along(new Ray(new Vector3(105, 5, -500), Vector3.Forward), Layers.DefaultRays, hits);
        Assert.Equal(500, Assert.Single(hits).Distance, 2);
        Hits.At(-2, 2, LayerMask.Everything, hits);
        Assert.Same(polygon, Assert.Single(hits).Collider);
        // The turned triangle has corners at (0, 0), (0, 10) and (-10, 0). This point is inside
        // its bounds but beyond the slanted side.
        Hits.At(-8, 8, LayerMask.Everything, hits);
        Assert.Empty(hits);
        box.Enabled = false;
        Assert.False(box.Contains(new Vector3(100, 0, 5)));
        Assert.Equal(10, box.Bounds.Size.X);
    }
}
