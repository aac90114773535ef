/*
 * Checks how SlushCanvas turns a world position into a place in its picture, and that the
 * collider, not the picture, decides what counts as inside.
 */
using Corvel.Gameplay.Drawing;
using Corvel.QZB;

namespace Corvel.Game.Tests.Kitchen;

public sealed class SlushCanvasTests : IDisposable
{
    readonly TestHost host = new();

    public void Dispose() => host.Dispose();

    /// <summary>
    /// The picture spans -50 to 50 in 128 by 64 pixels, so x = 25 gives 0.75 * 128 = 96. The
    /// collider reaches to 80: 70 is held at the picture's edge, 90 gives zero.
    /// </summary>
    [Theory]
    [InlineData(0, 0, true, 64, 32)]
    [InlineData(25, -50, true, 96, 0)]
    [InlineData(70, 0, true, 128, 32)] // beside the picture, yet on the collider
    [InlineData(90, 0, false, 0, 0)]
    public void A_target_on_the_collider_has_a_place_in_the_picture(float x, float y, bool inside, float u, float v)
    {
        var shown = new SceneObject("Slush");
        shown.Transform.LocalScale = new Vector3(100, 100, 1);
        shown.Add<UnitQuad>();
        shown.Get<MeshPainter>()!.SharedMaterial = new Material();
        var canvas = shown.Add<SlushCanvas>();
        canvas.CanvasTexture = Canvas.CreateCanvasTexture(128, 64);
        var area = new SceneObject("Area").Add<FlatBox>();
        area.Size = new Vector2(160, 160);
        canvas.m_Collider2D = area;
        host.Frames(1);

        Assert.Equal(new Vector2(u, v), canvas.ToTexturePosition(new Vector2(x, y), out bool isInside));
        Assert.Equal(inside, isInside);
    }
}
