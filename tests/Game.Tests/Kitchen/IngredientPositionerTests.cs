/*
 * Checks how IngredientPositioner spreads things over a cupboard. Arrange builds the room, adds
 * one box per size and forces an update, so a test can read the places at once without running a
 * frame. The tests then look at depth and line by height, at sides and the room's edges, and at
 * the case of a single thing.
 */
using Corvel.QZB;

namespace Corvel.Game.Tests.Kitchen;

public sealed class IngredientPositionerTests : IDisposable
{
    readonly TestHost host = new();

    public void Dispose() => host.Dispose();

    static BoxShape Box(string name, float width, float height)
    {
        var box = new SceneObject(name).Add<BoxShape>();
        box.Size = new Vector3(width, height, 1);
        return box;
    }

    static BoxShape[] Arrange(params (float Width, float Height)[] sizes) => Arrange(default, sizes);

    static BoxShape[] Arrange(Vector3 middle, params (float Width, float Height)[] sizes)
    {
        var positioner = new SceneObject("Cupboard").Add<IngredientPositioner>();
        positioner.m_BoxCollider = Box("Room", 100, 10);
        positioner.m_IngredientPositionerTop = new SceneObject("Top").Transform;
        positioner.m_IngredientPositionerTop.Position = new Vector3(0, 55);
        var things = sizes.Select(s => Box("Thing", s.Width, s.Height)).ToArray();
        foreach (var thing in things)
        {
            thing.Center = middle;
            thing.Owner.MoveUnder(positioner.Owner, keepWorld: false);
            positioner.AddIngredient(thing.Owner);
        }
        positioner.ForceUpdatePosition();
        return things;
    }

    [Fact]
    public void The_tallest_stands_at_the_back_on_the_highest_line()
    {
        var things = Arrange((10, 3), (10, 1), (10, 2));
        // Rank by height gives the depth: height 3 stays at 0, height 2 comes 4 forward and height
        // 1 comes 8 forward, though they were added as 3, 1, 2.
        Assert.Equal([0f, -8f, -4f], things.Select(t => t.Transform.LocalPosition.Z));
        // Three lines, 20 apart, in a room of 60; each thing stands on its line.
        float[] expected = [10, -30, -10];
        Assert.Equal(expected, things.Select(t => t.Transform.LocalPosition.Y - t.Size.Y / 2), (a, b) => MathF.Abs(a - b) < 0.01f);
    }

    [Theory, InlineData(0), InlineData(-15), InlineData(15)]
    public void Narrow_things_change_sides_and_nothing_stands_out(float middle)
    {
        for (int seed = 0; seed < 20; seed++)
        {
            var things = Arrange(new Vector3(middle, 0), (20, 9), (20, 8), (20, 7), (70, 6), (120, 5));
            // The collider may lie 15 off its object's origin, so sides are read from the bounds
            // and not from the position.
            Assert.Equal([-1, 1, -1], things.Take(3).Select(t => MathF.Sign(t.Bounds.Center.X)));
            // Half the room is 50 wide, so the thing of 70 may lie at most 15 from the middle. The
            // one of 120 cannot fit and is left out.
            Assert.All(things.Take(4), t => Assert.InRange(MathF.Abs(t.Bounds.Center.X) + t.Size.X / 2, 0, 50.01f));
        }
    }

    [Fact]
    public void One_thing_stays_where_it_is() => Assert.Equal(default, Arrange((20, 9))[0].Transform.LocalPosition);
}
