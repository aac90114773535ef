/*
 * Checks what the shaders make of their properties. A test takes a material from Named or makes
 * one, puts it on a square that fills the view, and sets properties between looks. Results are
 * compared as colours at single pixels or as the four letters of Quarters. Many tests go on
 * changing one material, so a step builds on the values left by the steps before it and cannot be
 * moved freely.
 */
namespace Corvel.Engine.Tests.Drawing;

public sealed class ShaderTests : Studio
{
    [PictureFact]
    public void Every_shader_compiles_and_draws_plain_and_in_greys()
    {
        foreach (var shader in Shaders.All)
        foreach (bool tinted in (bool[])[false, true])
        {
            var material = new Material(shader) { IsTinted = tinted };
            // A zone is a green level divided by 255, as the test of the zone brushes shows with
            // 100 / 255, so 1 is full green.
            if (shader.Has("_CurrentZone"))
                material.SetFloat("_CurrentZone", 1);
            var square = Square(material);
            Assert.True(shader.Name.EndsWith("Zone Outline") || Look()[32, 32].A > 200, shader.Name);
            EngineObject.DestroyNow(square.Owner);
        }
    }

    /// <summary>
    /// The largest finite float, used as a limit that cuts nothing off; its negative is also what
    /// an unset _PositionBottom holds.
    /// </summary>
    const float Far = 3.4028235e38f;

    /// <summary>
    /// What lies between the two limits is shown, and the four points are about 16 units from the
    /// centre: up to 0 leaves the lower two, "xx..". Crossed limits such as 0 and -1 show nothing.
    /// The two Alpha shaders take the limits the other way round: 40 as bottom and 0 as top show
    /// the upper half, "..xx".
    /// </summary>
    [PictureTheory]
    [InlineData("Clip Height", "_PositionBottom", "_PositionTop", -Far, 0, "xx..")]
    [InlineData("Clip Height", "_PositionBottom", "_PositionTop", 0, -1, "....")]
    [InlineData("Clip Height", "_PositionBottom", "_PositionTop", -1000, 1000, "xxxx")]
    [InlineData("Clip Width", "_PositionBottom", "_PositionTop", 0, Far, ".x.x")]
    [InlineData("Clip Height Alpha", "_PositionBottom", "_PositionTop", 40, 0, "..xx")]
    [InlineData("Clip Width Alpha", "_PositionBottom", "_PositionTop", 0, -40, "x.x.")]
    [InlineData("Clipped Height 3D Text Shader", "_PositionBottom", "_PositionTop", -1000, 0, "xx..")]
    [InlineData("Generic Clip Height Color", "_PositionMin", "_PositionMax", 0, 1000, "..xx")]
    [InlineData("Generic Clip Width Color", "_PositionMin", "_PositionMax", -1000, -Far, "....")]
    public void Clipping_follows_the_world(string shader, string low, string high, float from, float to, string expected)
    {
        var material = Named(shader);
        Assert.True(material.Has(low) && material.Has(high) && !material.Has("_BaseColor"));
        material.SetFloat(low, from);
        material.SetFloat(high, to);
        var square = Square(material);
        // Moved by 5 the square still covers all four points, so a point is missing only through
        // clipping.
        square.Transform.Position = new Vector3(5, -5);
        Assert.Equal(expected, Quarters());
    }

    [PictureFact]
    public void A_tool_fades_out_below_the_surface()
    {
        var material = Named("Generic Clip Height Fade");
        material.SetFloat("_PositionMin", 0);
        material.SetFloat("_FadeDistance", 20);
        Square(material);
        var seen = Look();
        // Alpha falls from full at height 0 to nothing at -20. Row 40 is at 8 and row 10 at about
        // -21. Row 22 is at -9.5, which leaves 1 - 9.5 / 20 = 0.525, or 134.
        Assert.Equal((255, 0), (seen[32, 40].A, seen[32, 10].A));
        Assert.InRange(seen[32, 22].A, 110, 145);
    }

    [PictureFact]
    public void Greys_become_three_tones_of_one_colour_or_of_three()
    {
        // Three columns of about 21 pixels each: black, middle grey and white, looked at in
        // columns 4, 32 and 60.
        var greys = Drawn("KMW");
        var square = Square(
            new Material
            {
                IsTinted = true,
                Color = Color.Red,
                MainTexture = greys,
            }
        );
        void Check(Color32 dark, Color32 middle, Color32 light)
        {
            var seen = Look();
            Near(dark, seen[4, 32]);
            Near(middle, seen[32, 32], 8);
            Near(light, seen[60, 32]);
        }
        Check(new Color32(135, 0, 0), new Color32(255, 0, 0), new Color32(255, 255, 255));
        // Only the shader is replaced. The material keeps its picture and its tint mark, so the
        // same greys are coloured by new rules.
        square.SharedMaterial!.Shader = Named("Toon").Shader;
        square.SharedMaterial.Color = Color.White;
        square.SharedMaterial.SetColor("_BaseColor", Color.Green);
        square.SharedMaterial.SetColor("_HighlightColor", Color.Blue);
        square.SharedMaterial.SetColor("_OutlineColor", Color.Red);
        // The middle grey takes _BaseColor as it is; red from the outline colour shows in the dark
        // tone, and the highlight's blue in the light one.
        Check(new Color32(51, 106, 0), new Color32(0, 255, 0), new Color32(102, 102, 255));
        square.SharedMaterial.Shader = Named("Colour Ramp").Shader; // the mark of the greys stays
        square.SharedMaterial.SetTexture("_RampTex", Drawn("RGB"));
        // 0.5 is the centre of the middle of three pixels, so the ramp gives pure green as the one
        // colour.
        square.SharedMaterial.SetFloat("_RampPosition", 0.5f);
        Check(new Color32(0, 106, 0), new Color32(0, 255, 0), new Color32(255, 255, 255));
    }

    [PictureFact]
    public void Interface_greys_wait_for_their_keyword()
    {
        var material = Named("Grayscale");
        material.MainTexture = Plain(128, 128, 128);
        material.SetColor("_GrayscaleBaseColor", new Color(255, 0, 0)); // components of 255 count as 1
        Square(material);
        Near(new Color32(128, 128, 128), Look()[32, 32]);
        material.SetKeyword("USE_GRAYSCALE_COLORING", true);
        Near(new Color32(255, 2, 2), Look()[32, 32]);
    }

    [PictureFact]
    public void A_mask_lies_in_the_world_and_turns_and_mirrors_there()
    {
        var material = Named("World Space Mask");
        Square(material);
        Assert.Equal("xxxx", Quarters()); // none yet
        material.SetTexture("_MaskTex", Drawn("W.", "..")); // lower left
        material.SetVector("_MaskSize", new Vector4(64, 64));
        Assert.Equal("x...", Quarters());
        // A quarter turn against the clock carries the white corner from lower left to lower
        // right.
        material.SetMatrix("_MaskRotationMatrix", Matrix.Rotate(Quaternion.Euler(0, 0, 90)));
        Assert.Equal(".x..", Quarters());
        // The negative width mirrors the mask along its own axis before it is turned: lower left
        // becomes lower right, and the turn takes that to upper right. Mirrored after the turn it
        // would end at lower left.
        material.SetVector("_MaskSize", new Vector4(-64, 64));
        Assert.Equal("...x", Quarters());
        // The mask moves down by 32, so its upper right corner now lies over the lower right
        // quarter.
        material.SetVector("_MaskCenter", new Vector4(0, -32));
        Assert.Equal(".x..", Quarters());
        material.SetVector("_MaskCenter", new Vector4(500, 500));
        Assert.Equal("....", Quarters());
        // _MaskAlpha is what remains where the mask hides: 0.2 * 255 = 51. At 1 the mask has no
        // effect.
        material.SetFloat("_MaskAlpha", 0.2f);
        Assert.InRange(Look()[32, 32].A, 50, 52);
        material.SetFloat("_MaskAlpha", 1);
        Assert.Equal("xxxx", Quarters());
    }

    [PictureFact]
    public void Layers_of_a_masked_picture_multiply()
    {
        var material = Named("Masked Picture");
        material.MainTexture = Drawn("WW", "W.");
        material.SetTexture("_SrcTex", Drawn("R.", "RR"));
        var square = Square(material);
        // The picture is empty at upper right and the source at lower right, so only the left
        // quarters are filled in both.
        Assert.Equal("x.x.", Quarters());
        material.SetTexture("_MaskTex", Drawn("K.", "..")); // only its alpha counts
        Assert.Equal("x...", Quarters());
        Near(new Color32(255, 0, 0), Look()[10, 10]);
        material.SetTexture("_MaskTex", null);
        // Half a width under Repeat swaps the source's columns. Its gap is now at lower left, the
        // picture's still at upper right, and the other two remain.
        material.SetTextureOffset("_SrcTex", new Vector2(0.5f, 0));
        material.GetTexture("_SrcTex")!.Wrap = WrapMode.Repeat;
        Assert.Equal(".xx.", Quarters());
        material.SetTextureOffset("_SrcTex", Vector2.Zero);
        EngineObject.DestroyNow(square.Owner);
    }

    [PictureFact]
    public void Painted_icing_takes_the_relief_of_its_greys()
    {
        var canvas = new TargetTexture(4, 4);
        canvas.Clear(Color.Green);
        var material = Named("Masked Picture");
        material.MainTexture = canvas;
        // The mark sits on the texture here, not on the material. Black turns the canvas's green
        // into its dark tone, 106.
        material.SetTexture("_SrcTex", new Texture(1, 1, [0, 0, 0, 255]) { IsTinted = true });
        Square(material);
        Near(new Color32(0, 106, 0), Look()[32, 32]);
    }

    [PictureFact]
    public void Brushes_of_zones_paint_in_one_zone_only()
    {
        // The zones differ by a single step, 100 and 101, and meet at column 32. The colour must
        // stop exactly there, without a soft edge.
        var zones = new Texture(2, 1, [0, 100, 0, 255, 0, 101, 0, 255]);
        var brush = Named("Drawing Brushes/Zones");
        brush.SetTexture("_SrcTex", zones);
        brush.SetFloat("_TexWidth", 64);
        brush.SetFloat("_TexHeight", 64);
        brush.SetFloat("_CurrentZone", 100 / 255f);
        Target.Clear(Color.Clear);
        uint white = Vertex.Pack(Color.White);
        Paint.Quads(Target, brush, [new(0, 0, 0, 0, white), new(64, 0, 1, 0, white), new(0, 64, 0, 1, white), new(64, 64, 1, 1, white)]);
        var seen = Target.Read();
        Assert.Equal((255, 0), (seen[31, 5].A, seen[32, 5].A));
    }

    [Fact]
    public void An_unknown_shader_is_none_and_another_one_keeps_the_values()
    {
        Assert.Null(Shaders.ByName("Corvel Studios/Nothing"));
        var material = Named("Clip Height");
        material.SetFloat("_PositionTop", 5);
        // Values outlast both having no shader and having one that does not know them: Has answers
        // False under Plain, yet the 5 is there again as soon as a shader with that property
        // comes.
        material.Shader = null!;
        material.Shader = Shaders.Plain;
        Assert.False(material.Has("_PositionTop"));
        material.Shader = Named("Clip Width").Shader;
        Assert.Equal((5, -Far), (material.GetFloat("_PositionTop"), material.GetFloat("_PositionBottom")));
    }
}
