/*
 * Pins down the arithmetic of the value types: how much rounding is forgiven, how angles, colours
 * and random draws come out, and how many bytes a value takes. The tests stand alone and need no
 * host; the last one works on the static generator behind Random.
 */
using System.Runtime.CompilerServices;

namespace Corvel.Engine.Tests.Base;

public sealed class NumberTests
{
    [Fact]
    public void Vectors_forgive_rounding_only_with_the_operator()
    {
        Vector3 a = new(1, 2, 3);
        // The operator forgives a difference of 0.000009 but not one of 0.00002; Equals already
        // tells the smaller one apart.
        Vector3 near = new(1.000009f, 2, 3);
        Vector3 far = new(1.00002f, 2, 3);
        Assert.True(a == near && a != far && !a.Equals(near));
        Assert.True(new Color(1, 0, 0) == new Color(0.999995f, 0, 0));
        // A length of 0.00001 is too short to have a direction and gives zero, twice that gives a
        // unit vector.
        Assert.Equal(Vector3.Zero, new Vector3(1e-5f, 0, 0).Normalized);
        Assert.Equal(1, new Vector3(2e-5f, 0, 0).Normalized.X, 5);
        Assert.Equal(0, Vector3.Angle(Vector3.Zero, Vector3.Up));
        Assert.Equal(180, Vector2.Angle(new Vector2(0.1f, 0.3f), new Vector2(-0.1f, -0.3f)), 1);
    }

    /// <summary>
    /// From -720 to 90 is 810, less two whole turns 90. Half a turn is +180 both ways.
    /// </summary>
    [Theory]
    [InlineData(10, 350, -20)]
    [InlineData(350, 10, 20)]
    [InlineData(0, 180, 180)]
    [InlineData(180, 0, 180)]
    [InlineData(-720, 90, 90)]
    public void Angles_differ_by_the_short_way(float from, float to, float delta) => Assert.Equal(delta, Numbers.DeltaAngle(from, to), 3);

    /// <summary>
    /// A Color keeps 2, -1 or 255 as they are; Color32 holds them to 0 to 255 and rounds, so 0.5
    /// becomes 128.
    /// </summary>
    [Fact]
    public void Colours_are_held_only_when_they_become_bytes() =>
        Assert.Equal(((Color32)new Color(2, -1, 0.5f, 0.1f), 255f), (new Color32(255, 0, 128, 26), new Color(255, 0, 0).R));

    [Theory]
    [InlineData(1, 1.0000009f, true)]
    [InlineData(1, 1.000002f, false)]
    [InlineData(0, 1e-44f, true)]
    [InlineData(0, 1e-7f, false)]
    public void Floats_are_nearly_equal_by_their_size(float a, float b, bool equal) => Assert.Equal(equal, Numbers.NearlyEqual(a, b));

    /// <summary>
    /// The sizes stand in the order of the types below; a field added to one of them breaks its
    /// number.
    /// </summary>
    [Fact]
    public void Values_lie_in_memory_as_files_expect_them() =>
        Assert.Equal(
            [8, 12, 16, 16, 16, 24, 16, 4, 8, 12],
            (int[])
                [
                    Unsafe.SizeOf<Vector2>(),
                    Unsafe.SizeOf<Vector3>(),
                    Unsafe.SizeOf<Vector4>(),
                    Unsafe.SizeOf<Quaternion>(),
                    Unsafe.SizeOf<Color>(),
                    Unsafe.SizeOf<Box>(),
                    Unsafe.SizeOf<Area>(),
                    Unsafe.SizeOf<Color32>(),
                    Unsafe.SizeOf<Vector2Int>(),
                    Unsafe.SizeOf<Vector3Int>(),
                ]
        );

    [Fact]
    public void Borders_belong_to_a_box()
    {
        // Centre 10 and size 4 reach from 8 to 12, both ends included.
        var box = new Box(new Vector3(10, 0, 0), new Vector3(4, 4, 4));
        Assert.True(box.Contains(new Vector3(12, -2, 2)) && !box.Contains(new Vector3(12.001f, 0, 0)));
    }

    [Fact]
    public void Random_numbers_repeat_from_a_stored_state()
    {
        Random.Seed(7);
        var state = Random.State;
        // The upper end is left out, so 3 to 6 draws 3, 4 and 5; an empty range gives its lower
        // end.
        var first = Enumerable.Range(0, 500).Select(_ => Random.Range(3, 6)).ToArray();
        Random.State = state;
        Assert.Equal(first, Enumerable.Range(0, 500).Select(_ => Random.Range(3, 6)));
        Assert.Equal([3, 4, 5], first.Distinct().Order());
        Assert.Equal(4, Random.Range(4, 4));
        Assert.All(Enumerable.Range(0, 500), _ => Assert.InRange(Random.InsideUnitCircle.Length, 0, 1.00001f));
    }
}
