/*
 * Draws one large picture twice, divided and whole, and compares the two byte by byte. FromFile
 * packs the pixels of Rings, lists them in a catalogue and loads them as an asset; Draw then
 * renders the scene and returns its corner count along with the pixels.
 */
namespace Corvel.Engine.Tests.Drawing;

/// <summary>Large sprites are drawn in parts; nobody may see where they were cut.</summary>
public sealed class CoverageTests : Studio
{
    const int Side = 300;

    /// <summary>A ring with a soft rim and a filled disc: opaque, empty and mixed places in any order.</summary>
    static byte[] Rings()
    {
        var pixels = new byte[Side * Side * 4];
        for (int y = 0; y < Side; y++)
        for (int x = 0; x < Side; x++)
        {
            float far = new Vector2(x - 140, y - 160).Length;
            // The disc is full up to radius 94 and gone at 95, the ring full from 131 to 144; at
            // 94.5 the alpha is 0.5, stored as 127.
            float alpha = Math.Clamp(far < 125 ? 95 - far : far - 130, 0, 1) * Math.Clamp(145 - far, 0, 1);
            byte a = (byte)(alpha * 255);
            // Colours are already multiplied by alpha, as the catalogue line declares, so none
            // exceeds it.
            new byte[] { (byte)(x * a / Side), (byte)(y * a / Side), a, a }.CopyTo(pixels, (y * Side + x) * 4);
        }
        return pixels;
    }

    Texture FromFile()
    {
        string folder = Path.Combine(Host.DataFolder, "res");
        Directory.CreateDirectory(folder);
        File.WriteAllBytes(Path.Combine(folder, "Rings.pixels"), PackedPicture.Pack(Side, Side, Rings()));
        File.WriteAllText(Path.Combine(folder, ResourceRoot.CatalogueName), "Rings\t.pixels\t1\tpremultiplied=true\n");
        Assets.AddRoot(folder);
        return Assets.ByPath<Texture>("Rings")!;
    }

    [PictureFact]
    public void A_divided_sprite_looks_like_a_whole_one()
    {
        var picture = FromFile();
        Eye.Target = new TargetTexture(400, 400);
        Eye.OrthographicSize = 200;
        // Green behind everything shows through any gap between the parts.
        Square(Color.Green, 400, new Vector3(0, 0, 10));
        var front = Square(new Material { MainTexture = picture }, Side);
        _ = picture.Handle;
        foreach (
            var (color, scale) in ((Color, Vector3)[])
                [(Color.White, Vector3.One), (new Color(1, 1, 1, 0.5f), Vector3.One), (Color.White, new Vector3(-1.13f, 0.87f, 1))]
        )
        {
            front.SharedMaterial!.Color = color;
            front.Transform.LocalScale = scale;
            // The round before left the small angle behind, which would prevent the division.
            front.Transform.LocalAngle = 0;
            int corners = Draw(out var divided);
            front.Transform.LocalAngle = 0.0001f; // what is turned is drawn whole
            // More corners prove that the first picture really was divided; otherwise the
            // comparison would show nothing.
            Assert.True(corners > Draw(out var whole));
            for (int i = 0; i < whole.Length; i++)
                Assert.InRange(divided[i] - whole[i], -2, 2);
        }
    }

    int Draw(out byte[] seen)
    {
        // Clears the running counts so that Vertices holds this picture alone.
        Graphics.Now = default;
        Eye.Draw();
        seen = Eye.Target!.Pixels;
        return Graphics.Now.Vertices;
    }
}
