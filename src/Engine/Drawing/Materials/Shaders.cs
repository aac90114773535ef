/*
 * Registers ways of drawing as snippets of fragment code with the properties they read, and hands
 * out integer ids for property names. Field initializers run first, from top to bottom, so the
 * tables exist before the common ids and the plain shader are made; the static constructor then
 * builds the rest. The Add overloads and AddCut all end in the Add that takes a finished Shader,
 * which appends it to the list and indexes it by name. A shader's number is its place in that
 * list, and ProgramOf joins it with feature bits into one key.
 */
namespace Corvel.Engine;

/// <summary>All shaders by name, and the numbers of their properties.</summary>
public static class Shaders
{
    /// <summary>
    /// A name's position here is its id. Both tables must stay above the ids below, whose
    /// initializers already call Property.
    /// </summary>
    static readonly List<string> propertyNames = [];
    static readonly Dictionary<string, int> propertyIds = [];

    public static readonly int MainTex = Property("_MainTex");
    public static readonly int Color = Property("_Color");
    public static readonly int SrcBlend = Property("_SrcBlend");
    public static readonly int DstBlend = Property("_DstBlend");
    internal static readonly int SrcTex = Property("_SrcTex");

    const string Studio = "Corvel Studios/";
    /// <summary>
    /// The largest finite float, so a limit left at its default discards nothing.
    /// </summary>
    const float NoLimit = 3.4028235e38f;

    static readonly Dictionary<string, Shader> byName = [];
    static readonly List<Shader> all = [];

    /// <summary>A picture, tinted.</summary>
    public static readonly Shader Plain = Add("Unlit Transparent", "");

    /// <summary>A picture seen through the main one and a mask.</summary>
    public static readonly Shader Masked;

    /// <summary>Ends at two heights in the world.</summary>
    public static readonly Shader Clipped;

    /// <summary>
    /// A way of drawing by the code of its fragments. That may use: t the picture's colour, c the result so far, v_color the tint, all
    /// premultiplied; v_world the place in the world, v_place the place in the quad (0 to 1); of each texture X its place X_ST and its drawn
    /// size X_Size, 0 when it is not set; LAYER(X) is the texture there, OVER lays one colour over another, RECOLOR tints the picture anew,
    /// TONED(greys, tint) colours greys.
    /// </summary>
    public static Shader Add(string name, string code, params ShaderProperty[] properties) =>
        Add(new Shader(all.Count, Studio + name, code, properties));

    /// <summary>What another shader does, then more.</summary>
    public static Shader Add(string name, Shader basis, string code, params ShaderProperty[] properties) =>
        Add(name, basis.Code + "\n" + code, [.. basis.Properties, .. properties]);

    static void AddCut(string name, string code, params ShaderProperty[] properties) =>
        Add(new Shader(all.Count, Studio + name, code, properties) { OnlyTakesAway = true });

    /// <summary>
    /// Callers take all.Count as the number just before this appends, which keeps number and list
    /// position equal. A repeated name replaces the entry in byName, while the earlier shader stays
    /// in the list.
    /// </summary>
    static Shader Add(Shader shader)
    {
        all.Add(shader);
        return byName[shader.Name] = shader;
    }

    static Shaders()
    {
        ShaderProperty[] ends = [ShaderProperty.Number("_PositionBottom", -NoLimit), ShaderProperty.Number("_PositionTop", NoLimit)];
        ShaderProperty[] limits = [ShaderProperty.Number("_PositionMin", -NoLimit), ShaderProperty.Number("_PositionMax", NoLimit)];
        ShaderProperty[] tones =
        [
            ShaderProperty.Tone("_BaseColor", Engine.Color.Gray),
            ShaderProperty.Tone("_HighlightColor", Engine.Color.White),
            ShaderProperty.Tone("_OutlineColor", Engine.Color.Black),
        ];
        // AXIS is replaced by x or y before the code is registered. With bottom 5 and top 2 this
        // form discards everything, as any place is below 5 or above 2; the next form sorts the
        // ends first and keeps 2 to 5.
        const string Ends = "if (v_world.AXIS < _PositionBottom || v_world.AXIS > _PositionTop) discard;";
        const string EndsInAnyOrder =
            "if (v_world.AXIS < min(_PositionBottom, _PositionTop) || v_world.AXIS > max(_PositionBottom, _PositionTop)) discard;";
        const string Limits = "if (v_world.AXIS < _PositionMin || v_world.AXIS > _PositionMax) discard;";
        foreach (var (way, axis) in ((string, string)[])[("Height", "y"), ("Width", "x")])
        {
            AddCut($"Clip {way}", Ends.Replace("AXIS", axis), ends);
            AddCut($"Clip {way} Alpha", EndsInAnyOrder.Replace("AXIS", axis), ends);
            // Registered with Add, not AddCut, so OnlyTakesAway stays false although the code is
            // the same as the line above.
            Add($"Clipped {way} 3D Text Shader", EndsInAnyOrder.Replace("AXIS", axis), ends);
            AddCut($"Generic Clip {way} Color", Limits.Replace("AXIS", axis), limits);
        }
        // Full strength down to _PositionMin, then fading to nothing over _FadeDistance below it.
        // With a minimum of 100 and a distance of 10, height 95 gives 1 - 5 / 10 = 0.5. The 0.001
        // prevents division by zero.
        Add(
            "Generic Clip Height Fade",
            """
            if (v_world.y > _PositionMax) discard;
            c *= clamp(1.0 - (_PositionMin - v_world.y) / max(_FadeDistance, 0.001), 0.0, 1.0);
            """,
            [.. limits, ShaderProperty.Number("_FadeDistance")]
        );
        // In premultiplied colour, white at opacity c.a is c.a in each channel, so the tint goes
        // at most a quarter of the way there: with c.a 1, a red of 0.2 rises to 0.4 at most.
        Add(
            "Liquid",
            """
            if (v_world.y > _PositionMax) discard;
            c.rgb += (c.a - c.rgb) * 0.25 * smoothstep(5.0, 0.0, _PositionMax - v_world.y);
            """,
            limits[1]
        );
        // Multiplying by the transposed matrix undoes the mask's rotation; dividing by the size
        // and adding 0.5 puts the mask's centre at the middle of its texture. Outside 0 to 1
        // nothing is seen, and without a texture everything is. Sharpness steepens the edge around
        // 0.5: 0.6 at sharpness 5 becomes 1. _MaskAlpha is the least that stays visible, and the
        // rim's alpha serves as a sideways offset, not as opacity.
        AddCut(
            "World Space Mask",
            """
            vec2 size = mix(_MaskSize.xy, vec2(0.001), lessThan(abs(_MaskSize.xy), vec2(0.001)));
            vec2 m = (transpose(_MaskRotationMatrix) * vec4(v_world - _MaskCenter.xy, 0.0, 0.0)).xy / size + 0.5;
            float seen = _MaskTex_Size.x == 0.0 ? 1.0 : m != clamp(m, 0.0, 1.0) ? 0.0 : texture(_MaskTex, m).a;
            seen = clamp((seen - 0.5) * _MaskSharpness + 0.5, 0.0, 1.0);
            vec2 rim = vec2(_MaskRim.a, 0.0);
            if (rim.x > 0.0 && min(texture(_MaskTex, m - rim).a, texture(_MaskTex, m + rim).a) < 0.5)
                c.rgb = _MaskRim.rgb * c.a;
            c *= max(seen, clamp(_MaskAlpha, 0.0, 1.0));
            """,
            ShaderProperty.Picture("_MaskTex"),
            ShaderProperty.Vector("_MaskCenter"),
            new ShaderProperty("_MaskRotationMatrix", PropertyKind.Matrix, default),
            ShaderProperty.Vector("_MaskSize", new Vector4(1, 1)),
            ShaderProperty.Number("_MaskAlpha"),
            ShaderProperty.Number("_MaskSharpness", 1),
            ShaderProperty.Vector("_MaskRim")
        );
        // The distance from the centre is measured in drawn mask sizes: 50 to the right on a mask
        // 200 wide, at scale 1, reads at 0.75. An unset mask has size 0 and changes nothing.
        Add(
            "Rolling Texture",
            """
            vec2 m = (v_world - _MaskCenter.xy) / max(_MaskTex_Size, vec2(1.0)) * _MaskTex_ST.xy + 0.5;
            if (_MaskTex_Size.x > 0.0) c *= m != clamp(m, 0.0, 1.0) ? 0.0 : texture(_MaskTex, m).a;
            """,
            ShaderProperty.Picture("_MaskTex"),
            ShaderProperty.Vector("_MaskCenter")
        );
        // This must follow the first loop, which registers the name; an earlier lookup would
        // throw.
        Clipped = byName[Studio + "Generic Clip Height Color"];
        // The code is empty, but having _BaseColor among its properties sets HasThreeColors and
        // keeps the shader from counting as plain.
        Add("Toon", "", tones);
        // The ramp's colour is premultiplied, so it is divided by its alpha before recolouring,
        // and the alpha is applied once at the end.
        const string Ramp = "vec4 ramp = texture(_RampTex, vec2(_RampPosition, 0.5)); RECOLOR(ramp.rgb / max(ramp.a, 0.001)); c *= ramp.a;";
        Add("Colour Ramp", Ramp, ShaderProperty.Picture("_RampTex"), ShaderProperty.Number("_RampPosition"));
        foreach (var (way, axis) in ((string, string)[])[("Height", "y"), ("Width", "x")])
            Add(
                $"Clip {way} Colour Ramp",
                Limits.Replace("AXIS", axis) + Ramp,
                [.. limits, ShaderProperty.Picture("_RampTex"), ShaderProperty.Number("_RampPosition")]
            );
        // SOURCE_GREYS chooses how the two pictures meet: the source's greys are toned with the
        // colour so far as tint, or the two are multiplied. The mask contributes only its alpha.
        Masked = Add(
            "Masked Picture",
            """
            vec4 source = LAYER(_SrcTex);
            #ifdef SOURCE_GREYS
            c = TONED(source, c);
            #else
            c *= source;
            #endif
            c *= LAYER(_MaskTex).a;
            """,
            ShaderProperty.Picture("_SrcTex"),
            ShaderProperty.Picture("_MaskTex")
        );
        // Turns the place back by _Rotation, in radians, around the object's position, then undoes
        // its scale, so the pattern follows the object. It assigns c anew, and its use of
        // _MainTex_ST is what makes the Shader constructor set ReadsMainPlace.
        Add(
            "Pattern",
            """
            vec2 p = v_world - _ObjectPosition.xy;
            float s = sin(_Rotation), o = cos(_Rotation);
            p = vec2(p.x * o + p.y * s, p.y * o - p.x * s) / mix(_ObjectScale.xy, vec2(0.001), lessThan(abs(_ObjectScale.xy), vec2(0.001)));
            c = texture(_MainTex, p / max(_MainTex_Size, vec2(1.0)) * _MainTex_ST.xy + 0.5 + _MainTex_ST.zw) * v_color;
            """,
            ShaderProperty.Vector("_ObjectPosition"),
            ShaderProperty.Number("_Rotation"),
            ShaderProperty.Vector("_ObjectScale", Vector4.One)
        );
        // Scales colour and opacity together and caps them at 1, which hardens soft edges: at
        // hardness 3, 0.4 becomes 1 and 0.1 becomes 0.3.
        const string Hardness = "c = min(c * _Hardness, 1.0);";
        Add("Drawing Brushes/Standard", Hardness, ShaderProperty.Number("_Hardness", 1));
        Add("Drawing Brushes/Highlighted Color", Hardness, [.. tones, ShaderProperty.Number("_Hardness", 1)]);
        // Maps the pixel to a texel of the zone picture and reads its green channel unfiltered,
        // since blending would invent zones between two others. The tolerance of 1 / 510 is half a
        // step of an 8-bit channel, so neighbouring levels stay apart.
        Add(
            "Drawing Brushes/Zones",
            """
            ivec2 zones = textureSize(_SrcTex, 0);
            ivec2 at = ivec2(gl_FragCoord.xy / max(vec2(_TexWidth, _TexHeight), vec2(1.0)) * vec2(zones));
            if (abs(texelFetch(_SrcTex, clamp(at, ivec2(0), zones - 1), 0).g - _CurrentZone) > 1.0 / 510.0) discard;
            """,
            ShaderProperty.Picture("_SrcTex"),
            ShaderProperty.Number("_TexWidth", 1),
            ShaderProperty.Number("_TexHeight", 1),
            ShaderProperty.Number("_CurrentZone")
        );
        // The index arithmetic gives offsets of -2 and +2 texels, first in x and then in y. A
        // texel is drawn when any of these four has another zone; clamping makes the border
        // compare with itself.
        Add(
            "Zone Outline",
            """
            ivec2 last = textureSize(_MainTex, 0) - 1, at = clamp(ivec2(v_uv * vec2(last + 1)), ivec2(0), last);
            float zone = texelFetch(_MainTex, at, 0).g, other = 0.0;
            for (int i = 0; i < 4; i++)
                other = max(other, abs(texelFetch(_MainTex, clamp(at + ivec2(i < 2 ? i * 4 - 2 : 0, i < 2 ? 0 : i * 4 - 10), ivec2(0), last), 0).g - zone));
            c = vec4(0.29, 0.14, 0.075, 1.0) * (other > 1.0 / 510.0 ? v_color.a : 0.0);
            """
        );
        // Built directly because NeedsGreysKeyword can only be set in an initializer, which the
        // overloads taking a name don't offer.
        Add(
            new Shader(
                all.Count,
                Studio + "Grayscale",
                "",
                ShaderProperty.Tone("_GrayscaleBaseColor", Engine.Color.Gray),
                ShaderProperty.Tone("_GrayscaleHighlightColor", Engine.Color.White),
                ShaderProperty.Tone("_GrayscaleOutlineColor", Engine.Color.Black)
            )
            {
                NeedsGreysKeyword = true,
            }
        );
    }

    public static IReadOnlyList<Shader> All => all;

    /// <summary>None for an unknown name: the old shader then stays.</summary>
    public static Shader? ByName(string name)
    {
        Classes.LoadGame(); // it brings some of its own
        return byName.GetValueOrDefault(name);
    }

    [Flags]
    internal enum Features
    {
        None,
        Greys = 1,
        SourceGreys = 2,
    }

    /// <summary>
    /// Features fill the low two bits: shader 5 with SourceGreys gives 5 * 4 + 2 = 22. A feature of
    /// value 4 would need a wider shift, or keys of different shaders would collide.
    /// </summary>
    internal static int ProgramOf(Shader shader, Features features) => shader.Number << 2 | (int)features;

    /// <summary>The number of a property name, the same for the whole run.</summary>
    public static int Property(string name)
    {
        // The lookup and both additions share one lock, so two threads asking for a new name get
        // the same id and the count still matches the next free one.
        lock (propertyIds)
        {
            if (!propertyIds.TryGetValue(name, out int id))
            {
                propertyIds[name] = id = propertyNames.Count;
                propertyNames.Add(name);
            }
            return id;
        }
    }
}
