/*
 * Checks how pictures pass between memory, PNG bytes, files and the graphics card. Most tests put
 * a picture on a square or paint it into the 64 x 64 Target that Studio provides, then read pixels
 * back and compare them at chosen points, row 0 being the bottom one. The tests that lose the
 * driver let frames pass, renew the graphics and look again with the same objects. Those marked
 * Fact or Theory draw nothing and look only at values in memory.
 */
namespace Corvel.Engine.Tests.Drawing;

public sealed class PictureTests : Studio
{
    [PictureFact]
    public void The_card_tells_what_it_is() =>
        Assert.True(Graphics.Device.Facts is { Name.Length: > 0, Vendor.Length: > 0, ShaderLevel: >= 330 }, $"{Graphics.Device.Facts}");

    [PictureFact]
    public void Pictures_stay_upright_and_keep_their_alpha_through_a_file()
    {
        var picture = new Texture(2, 2, [255, 0, 0, 255, 0, 255, 0, 128, 0, 0, 255, 64, 0, 0, 0, 0]);
        var back = Texture.FromBytes(picture.ToPng())!;
        // Twelve bytes are the first three pixels; the fourth, with alpha 0, is left out of the
        // comparison.
        Assert.Equal(picture.Pixels[..12], back.Pixels[..12]);
        Paint.Picture(Target, back, new Area(0, 0, 64, 64), Color.White);
        var drawn = Target.Read();
        // Each texel covers 32 pixels. Pixel 4 lies 4.5 / 32 = 0.14 texels in, before the first
        // texel's centre at 0.5, so no neighbour mixes into the corners.
        Assert.Equal(new Color32(255, 0, 0), drawn[4, 4]);
        Near(new Color32(0, 0, 255, 64), drawn[4, 60], 4);
        Near(new Color32(0, 255, 0, 128), drawn[60, 4], 4);
    }

    /// <summary>
    /// FromBytes answers null instead of throwing, be it for no bytes at all or for a beginning
    /// that breaks off.
    /// </summary>
    [Theory]
    [InlineData(new byte[] { })]
    [InlineData(new byte[] { 1, 2, 3 })]
    [InlineData(new byte[] { 0x89, 0x50, 0x4E, 0x47, 0x0D, 0x0A, 0x1A, 0x0A, 0, 0, 0, 13 })]
    public void What_is_no_picture_gives_none(byte[] bytes) => Assert.Null(Texture.FromBytes(bytes));

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Of_a_damaged_picture_the_rest_is_shown(bool isCutOff)
    {
        // The cast keeps the low byte, so the values run through 0 to 255 over and over: i = 100
        // gives 156, i = 128 gives 256 and thus 0. Alpha stays 255.
        var picture = new Texture(64, 64, [.. Enumerable.Range(0, 64 * 64 * 4).Select(i => (byte)(i % 4 == 3 ? 255 : i * i / 64))]);
        byte[] png = picture.ToPng();
        int middle = png.Length / 2;
        if (isCutOff)
            Array.Resize(ref png, middle);
        else
            Array.Fill(png, (byte)255, middle, 20);
        // 64 pixels of 4 bytes make 256, the last row in Pixels. A PNG stores the top row first,
        // so its data lies before the damaged middle.
        Assert.Equal(picture.Pixels[^256..], Texture.FromBytes(png)?.Pixels[^256..]); // the upper row
    }

    [PictureFact]
    public void Photographs_have_the_asked_size_and_see_what_stands_there_now()
    {
        // The squares fill the left and the right half of the view, which reaches from -32 to 32.
        var left = Square(Color.Red, 32, new Vector3(-16, 0));
        var right = Square(Color.Blue, 32, new Vector3(16, 0));
        // Without a target of its own the camera draws into Graphics.Active, set anew before each
        // drawing below; the aspect of 1 fits the square Target.
        Eye.Target = null;
        Eye.Aspect = 1;
        List<Texture> photographs = [];
        foreach (var (a, b) in ((bool, bool)[])[(true, true), (true, false), (false, true), (false, false), (true, true)])
        {
            (left.Owner.Active, right.Owner.Active) = (a, b);
            Graphics.Active = Target;
            Eye.Draw();
            photographs.Add(Graphics.Active.Read(new AreaInt(0, 16, 64, 32)));
            Graphics.Active = null;
        }
        Assert.Equal(
            ["RB", "R.", ".B", "..", "RB"],
            photographs.Select(p => $"{(p[8, 16].R > 0 ? 'R' : '.')}{(p[56, 16].B > 0 ? 'B' : '.')}")
        );
        // Row 16 of a photograph is row 32 of Target, as the area begins at 16.
        Assert.Equal((64, 32), (photographs[0].Width, photographs[0].Height));
        Assert.Throws<ArgumentOutOfRangeException>(() => Target.Read(new AreaInt(60, 0, 10, 10)));
        Assert.Throws<ArgumentOutOfRangeException>(() => Target.Read(new AreaInt(0, 0, 64, 64), photographs[0]));
        // Photograph 3 was taken with both squares off and is empty. The 2 x 2 piece fills columns
        // 62 and 63 up to the very corner and must leave column 61 alone.
        Target.Read(new AreaInt(0, 16, 2, 2), photographs[3], 62, 30);
        Assert.Equal((0, 255), (photographs[3][61, 31].A, photographs[3][63, 31].A));
    }

    [PictureFact]
    public void Strokes_are_there_when_the_call_returns()
    {
        Target.Clear(Color.Clear);
        var brush = new Material(Shaders.ByName("Corvel Studios/Drawing Brushes/Standard")!);
        void Stamp(float x, float to)
        {
            uint c = Vertex.Pack(Color.White);
            Paint.Quads(Target, brush, [new(x, 8, 0, 0, c), new(to, 8, 1, 0, c), new(x, 16, 0, 1, c), new(to, 16, 1, 1, c)]);
        }
        brush.Color = new Color(1, 0, 0, 0.5f);
        Stamp(4, 12);
        Near(new Color32(255, 0, 0, 128), Target.Read()[6, 10]);
        brush.Color = Color.Blue;
        Stamp(20, 60);
        Stamp(60, 90); // over the edge
        var seen = Target.Read();
        // Column 16 lies between the strokes. The last one runs 26 pixels over the edge, so if it
        // came in again on the left it would cover that column.
        Assert.Equal((255, 255, 0), (seen[63, 10].B, seen[21, 10].B, seen[16, 10].A));
        // With _SrcBlend at 0 a stroke erases: columns 20 to 40 fall to alpha 0, while column 50
        // keeps its 255.
        brush.SetInt("_SrcBlend", 0);
        Stamp(20, 40);
        seen = Target.Read();
        Assert.Equal((0, 255), (seen[30, 10].A, seen[50, 10].A));
        brush.SetFloat("_Hardness", 8);
        brush.Color = new Color(1, 1, 1, 0.2f); // like a brush's soft edge
        // With this hardness one stroke of alpha 0.2 is enough to take the full 255 away.
        Stamp(40, 60);
        Assert.Equal(0, Target.Read()[50, 10].A);
    }

    [PictureFact]
    public void A_lost_driver_takes_neither_pictures_nor_strokes_away()
    {
        Square(new Material { MainTexture = Drawn("R.", "..") });
        var canvas = new TargetTexture(4, 4);
        // Half green at alpha 0.5 is seen as full green at alpha 128, so the canvas holds colours
        // already multiplied by their alpha.
        canvas.Clear(new Color(0, 0.5f, 0, 0.5f));
        // At (20, 20) its middle is pixel 52; z = -1 brings it nearer to the camera than the large
        // square.
        Square(new Material { MainTexture = canvas }, 16, new Vector3(20, 20, -1));
        void Check()
        {
            var seen = Look();
            Assert.Equal((new Color32(255, 0, 0), 0), (seen[10, 10], seen[32, 60].A));
            Near(new Color32(0, 255, 0, 128), seen[52, 52]);
        }
        Check();
        Host.Frames(40);
        Window!.RenewGraphics();
        Check();
        // The drawn picture, the canvas and Target: renewing has neither lost nor doubled one.
        Assert.Equal(3, Graphics.TextureCount);
    }

    [PictureFact]
    public void Large_canvases_come_back_whole_as_they_were_last()
    {
        var canvas = new TargetTexture(1024, 600);
        void Stripe(int y, Texture colour) => Paint.Picture(canvas, colour, new Area(0, y, 1024, 20), Color.White);
        Color32 At(int y) => canvas.Read(new AreaInt(1000, y, 1, 1))[0, 0];

        canvas.Clear(Color.Clear);
        Stripe(0, Plain(255, 0, 0));
        Stripe(300, Plain(0, 255, 0));
        Host.Frames(40);
        // Green is already in the copy, so a copy not taken again would bring green back at row
        // 310.
        Stripe(300, Plain(0, 0, 255)); // after it was copied to memory
        Stripe(580, Plain(255, 255, 0));
        Host.Frames(40);
        Window!.RenewGraphics();
        // The yellow stripe ends at 580 + 20 = 600, so row 599 checks the topmost one.
        Assert.Equal((new Color32(255, 0, 0), new Color32(0, 0, 255), new Color32(255, 255, 0)), (At(10), At(310), At(599)));
        Assert.Equal((0, 0), (At(200).A, At(400).A));
    }

    [PictureFact]
    public void A_destroyed_texture_is_missing_at_once_and_what_showed_it_turns_white()
    {
        var texture = Drawn("R");
        var square = Square(new Material { MainTexture = texture });
        // The texture has to be drawn once to be on the card and in the count, which is then seen
        // to fall by one.
        Look();
        int before = Graphics.TextureCount;
        EngineObject.DestroyNow(texture);
        // DestroyNow cannot clear the local variable, so it is the overloaded == that calls a
        // destroyed object null; "is null" would still say no.
        Assert.True(texture == null && square.SharedMaterial!.MainTexture == null);
        Assert.Equal(before - 1, Graphics.TextureCount);
        Assert.Equal(new Color32(255, 255, 255), Look()[32, 32]);
    }

    [PictureFact]
    public void Files_of_the_build_show_at_their_drawn_size_with_their_own_rules()
    {
        string folder = Directory.CreateDirectory(Path.Combine(Host.DataFolder, "content")).FullName;
        // Red 60 at alpha 120 is premultiplied and means 60 * 255 / 120 = 127.5. The material's
        // red of 0x80 halves that, hence the 64 expected below.
        var dense = new Texture(4, 2, [.. Enumerable.Repeat<byte[]>([60, 0, 0, 120], 8).SelectMany(p => p)]);
        File.WriteAllBytes(Path.Combine(folder, "Dense.png"), dense.ToPng());
        File.WriteAllBytes(Path.Combine(folder, "Broken.png"), dense.ToPng()[..60]);
        File.WriteAllText(
            Path.Combine(folder, "Wall.material.xml"),
            "<material shader=\"Corvel Studios/Clip Height\" _MainTex=\"Dense\" _MainTex.scale=\"2 1\" _Color=\"#80FFFF\" _PositionTop=\"0\" keywords=\"A B\"/>"
        );
        File.WriteAllText(
            Path.Combine(folder, "catalogue.tsv"),
            "Dense\t.png\t\tpremultiplied=true density=2 wrap=repeat tinted=false\nBroken\t.png\t\t\nWall\t.material.xml\t\t\n"
        );
        Assets.AddRoot(folder);
        var material = Assets.ByPath<Material>("Wall")!;
        var texture = material.MainTexture!;
        // The file has 4 x 2 pixels; density 2 makes it 2 x 1.
        Assert.Equal((2, 1, WrapMode.Repeat, false), (texture.Width, texture.Height, texture.Wrap, texture.IsReadable));
        Assert.Equal((new Vector2(2, 1), 0f, true), (material.MainScale, material.GetFloat("_PositionTop"), material.HasKeyword("B")));
        var wall = Square(material);
        var seen = Look();
        Near(new Color32(64, 0, 0, 120), seen[32, 10]);
        // _PositionTop at 0 cuts off what lies above world height 0, which is row 32.
        Assert.Equal(0, seen[32, 50].A);
        Assert.Same(texture, Assets.ByPath<Texture>("Dense"));
        EngineObject.DestroyNow(texture); // others may show it
        Assert.Equal(120, Look()[32, 10].A);

        Host.Expect("Broken");
        wall.SharedMaterial = new Material { MainTexture = Assets.ByPath<Texture>("Broken") };
        Look();
    }

    [Fact]
    public void Pixels_are_read_and_written_in_memory()
    {
        var texture = Drawn("RG", "BW");
        Assert.Equal(new Color32(0, 255, 0), texture.GetColors32()[1]);
        // Level 1 is the mean of all four pixels: (255 + 0 + 0 + 255) / 4 = 127.5 in each channel,
        // rounded to 128.
        Assert.Equal((Color)new Color32(128, 128, 128), texture.GetColors(1)[0]);
        // Outside positions are held at the edge, here (0, 1); under Repeat, (-1, 2) wraps to (1,
        // 0).
        Assert.Equal(new Color32(0, 0, 255), texture[-5, 7]);
        // Height 0.25 is the centre of the lower row, and 0.5 lies midway between its red and
        // green.
        Assert.Equal(new Color(0.5f, 0.5f, 0), texture.Sample(0.5f, 0.25f));
        texture.Wrap = WrapMode.Repeat;
        Assert.Equal(new Color32(0, 255, 0), texture[-1, 2]);
        // Components over 1 are cut to 255.
        texture.SetColors([Color.Black, Color.Black, Color.Black, new Color(0, 2, 0, 0.5f)]);
        Assert.Equal(new Color32(0, 255, 0, 128), texture[1, 1]);
        Assert.Throws<ArgumentException>(() => texture.Pixels = new byte[3]);
    }

    [PictureFact]
    public void Changed_parts_reach_the_card()
    {
        var texture = Drawn("RRRR", "RRRR", "RRRR", "RRRR");
        Square(new Material { MainTexture = texture });
        // This first look brings the whole texture to the card, so the later changes depend on
        // Apply.
        Look();
        texture[3, 0] = new Color32(0, 0, 255);
        texture.Apply(new AreaInt(3, 0, 1, 1));
        texture[0, 3] = new Color32(0, 255, 0);
        // Two areas in opposite corners are applied before one drawing; the second must not
        // replace the first.
        texture.Apply(new AreaInt(0, 3, 1, 1));
        var seen = Look();
        Assert.Equal((new Color32(0, 0, 255), new Color32(0, 255, 0), new Color32(255, 0, 0)), (seen[60, 2], seen[2, 60], seen[2, 2]));
    }
}
