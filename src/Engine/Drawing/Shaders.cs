/*
 * Keeps the table of all shaders and hands out the numbers of their properties. Plain comes from a
 * field, the rest from the static constructor, which runs before anything here is first used. Add
 * gives each shader its place in the list and files it under its prefixed name; each property asks
 * Property for an id as it is made. Afterwards the shaders are only read, while new property names
 * can still come in through Property.
 */
namespace Corvel.Engine;

/// <summary>All shaders by name, and the numbers of their properties.</summary>
public static class Shaders
{
    /// <summary>
    /// A property's id is its index in this list. Static fields are set in the order of the text,
    /// so both collections must stand above the first call of Property.
    /// </summary>
    static readonly List<string> propertyNames = [];
    static readonly Dictionary<string, int> propertyIds = [];

    /// <summary>
    /// The first names asked for, so they hold the ids 0 to 3; `Shader.Has` accepts these four for
    /// every shader.
    /// </summary>
    public static readonly int MainTex = Property("_MainTex"), Color = Property("_Color"), SrcBlend = Property("_SrcBlend"), DstBlend = Property("_DstBlend");

    const string Studio = "Corvel Studios/";
    const float NoLimit = 3.4028235e38f;

    static readonly Dictionary<string, Shader> byName = [];
    static readonly List<Shader> all = [];

    /// <summary>
    /// Set before the static constructor's body runs, so its number is 0; byName and all must stand
    /// above it.
    /// </summary>
    public static readonly Shader Plain = Add("Unlit Transparent", "");

    static ShaderProperty Number(string name, float value = 0) => new(name, PropertyKind.Float, new Vector4(value, 0));
    static ShaderProperty Vector(string name, Vector4 value = default) => new(name, PropertyKind.Vector, value);
    static ShaderProperty Tone(string name, Color value) => new(name, PropertyKind.Color, value);
    /// <summary>
    /// The default is scale 1 and offset 0, for code that reads a picture at uv * _ST.xy + _ST.zw.
    /// </summary>
    static ShaderProperty Picture(string name) => new(name, PropertyKind.Texture, new Vector4(1, 1, 0, 0));
    /// <summary>
    /// A new array at each reading. `Engine.Color` is written out because Color alone is the
    /// property id here.
    /// </summary>
    static ShaderProperty[] Tones => [Tone("_BaseColor", Engine.Color.Gray), Tone("_HighlightColor", Engine.Color.White), Tone("_OutlineColor", Engine.Color.Black)];

    static Shader Add(string name, string code, params ShaderProperty[] properties) => Add(name, code, "", properties);
    static Shader Add(string name, string code, string defines, params ShaderProperty[] properties)
    {
        // The number is the index in all, so shaders may only be appended. Either name of a base
        // colour marks a shader with three colours.
        var shader = new Shader(all.Count, Studio + name, code, defines, Array.Exists(properties, p => p.Name is "_BaseColor" or "_GrayscaleBaseColor"), properties);
        all.Add(shader);
        return byName[shader.Name] = shader;
    }

    static Shaders()
    {
        // The limits default to the largest float in both directions, so a material that sets none
        // clips nothing.
        ShaderProperty bottom = Number("_PositionBottom", -NoLimit), top = Number("_PositionTop", NoLimit), min = Number("_PositionMin", -NoLimit), max = Number("_PositionMax", NoLimit);
        const string Between = "if (AT < LOW || AT > HIGH) discard;";
        // Sorts the limits first: 50 and 10 keep the strip from 10 to 50, where Between would
        // discard everything.
        const string Either = "if (AT < min(LOW, HIGH) || AT > max(LOW, HIGH)) discard;";
        // Replaces plain text and minds the case, so a property name put in must not contain AT,
        // LOW or HIGH in capitals.
        string Clip(string axis, string low, string high, string test) => test.Replace("AT", "v_world." + axis).Replace("LOW", low).Replace("HIGH", high);

        Add("Clip Height", Clip("y", "_PositionBottom", "_PositionTop", Between), bottom, top);
        Add("Clip Width", Clip("x", "_PositionBottom", "_PositionTop", Between), bottom, top);
        foreach (string name in (string[])["Clip Height Alpha", "Clipped Height 3D Text Shader"]) Add(name, Clip("y", "_PositionBottom", "_PositionTop", Either), bottom, top);
        foreach (string name in (string[])["Clip Width Alpha", "Clipped Width 3D Text Shader"]) Add(name, Clip("x", "_PositionBottom", "_PositionTop", Either), bottom, top);
        Add("Generic Clip Height Color", Clip("y", "_PositionMin", "_PositionMax", Between), min, max);
        Add("Generic Clip Width Color", Clip("x", "_PositionMin", "_PositionMax", Between), min, max);
        // Fades in above the lower limit: with limit 100 and distance 20, height 105 gets a
        // quarter. Distance 0 divides by 0.001, which gives a hard edge.
        Add("Generic Clip Height Fade", Clip("y", "_PositionMin", "_PositionMax", Between) + " c *= clamp((v_world.y - _PositionMin) / max(_FadeDistance, 0.001), 0.0, 1.0);", min, max, Number("_FadeDistance"));
        Add("Cookie Dough Clip Height UnlitBlendColor", Clip("y", "_PositionMin", "_PositionMax", Between) + " vec4 m = texture(_MixInsTex, v_uv * _MixInsTex_ST.xy + _MixInsTex_ST.zw); m *= t.a * v_color.a; c = m + c * (1.0 - m.a);", min, max, Picture("_MixInsTex"));
        Add("Liquid", "if (v_world.y > _PositionMax) discard; c.rgb += c.a * 0.25 * smoothstep(5.0, 0.0, _PositionMax - v_world.y) * (1.0 - c.rgb);", max);
        Add("Slush Canvas", "if (v_world.y > _PositionTop) discard;", top);
        // The transposed rotation turns the point back into the mask's own axes. With size 100, a
        // point 25 right of the centre reads at 0.75; one at 60 gives 1.1 and counts as alpha 0.
        // _MaskAlpha is the least that stays visible.
        Add("World Space Mask",
            "vec2 m = (transpose(_MaskRotationMatrix) * vec4(v_world - _MaskCenter.xy, 0.0, 0.0)).xy / max(_MaskSize.xy, vec2(0.001)) + 0.5;"
            + " float a = m.x < 0.0 || m.x > 1.0 || m.y < 0.0 || m.y > 1.0 ? 0.0 : texture(_MaskTex, m).a; c *= max(a, _MaskAlpha);",
            Picture("_MaskTex"), Vector("_MaskCenter"), new ShaderProperty("_MaskRotationMatrix", PropertyKind.Matrix, default), Vector("_MaskSize", new Vector4(1, 1)), Number("_MaskAlpha"));
        Add("Rolling Texture", "c *= texture(_MaskTex, (v_world - _MaskCenter.xy) * _MaskTex_ST.xy + 0.5).a;", Picture("_MaskTex"), Vector("_MaskCenter"));
        foreach (string name in (string[])["Icing", "GiftBoxColouring", "Toon"]) Add(name, "", Tones);
        Add("Colour Ramp", "vec4 r = texture(_RampTex, vec2(_RampPosition, 0.5)); RECOLOR(r.rgb / max(r.a, 0.001)); c *= r.a;", "RAMP", Picture("_RampTex"), Number("_RampPosition"));
        Add("Masked Picture",
            "c *= texture(_SrcTex, v_place * _SrcTex_ST.xy + _SrcTex_ST.zw) * texture(_MaskTex, v_place * _MaskTex_ST.xy + _MaskTex_ST.zw).a * texture(_IcingTex, v_place * _IcingTex_ST.xy + _IcingTex_ST.zw).a;",
            Picture("_SrcTex"), Picture("_MaskTex"), Picture("_IcingTex"));
        // The order is the stacking, from below: thickness, mix-ins, details, outline. Thickness
        // is weighted with c.a and so stays inside the shape; details and outline take only the
        // vertex alpha and may reach beyond it.
        Add("Cookie",
            "vec4 k = texture(_ThickTex, v_place); c = c * (1.0 - k.a) + k * c.a; vec4 m = texture(_MixInsTex, v_place * _MixInsTex_ST.xy + _MixInsTex_ST.zw) * t.a * v_color.a; c = m + c * (1.0 - m.a);"
            + " vec4 d = texture(_DetailsTex, v_place) * v_color.a; c = d + c * (1.0 - d.a); d = texture(_OutlineTex, v_place) * v_color.a; c = d + c * (1.0 - d.a);",
            "CLEAR_UNSET", Picture("_ThickTex"), Picture("_DetailsTex"), Picture("_OutlineTex"), Picture("_MixInsTex"));
        Add("Syrup Drizzle", "if (texture(_DrizzleMask, v_place).r > _Cutoff) discard; c *= texture(_GlassMask, v_place).a;", Picture("_DrizzleMask"), Picture("_GlassMask"), Number("_Cutoff", 1));
        // Turns the world point back by the object's rotation, in radians, so that the pattern
        // sticks to the object. At scale 1 one picture covers 256 units.
        Add("Pattern",
            "vec2 p = v_world - _ObjectPosition.xy; float s = sin(-_Rotation), o = cos(-_Rotation); p = vec2(p.x * o - p.y * s, p.x * s + p.y * o) / max(abs(_ObjectScale.xy), vec2(0.001));"
            + " c = texture(_MainTex, p / 256.0 * _MainTex_ST.xy + 0.5 + _MainTex_ST.zw) * v_color;",
            Vector("_ObjectPosition"), Number("_Rotation"), Vector("_ObjectScale", Vector4.One));
        Add("Drawing Brushes/Standard", "");
        Add("Drawing Brushes/Highlighted Color", "", Tones);
        // Zones are steps of 1/255 in green. Half a step is allowed for rounding, so zone 3/255
        // keeps its own pixels and discards those of 2/255 and 4/255.
        Add("Drawing Brushes/Zones", "if (abs(texture(_SrcTex, gl_FragCoord.xy / vec2(_TexWidth, _TexHeight)).g - _CurrentZone) > 1.0 / 510.0) discard;",
            Picture("_SrcTex"), Number("_TexWidth", 1), Number("_TexHeight", 1), Number("_CurrentZone"));
        Add("Zone Outline",
            "vec2 px = 1.5 / vec2(textureSize(_MainTex, 0)); float g = t.g; float e = max(max(abs(texture(_MainTex, v_uv + vec2(px.x, 0.0)).g - g), abs(texture(_MainTex, v_uv - vec2(px.x, 0.0)).g - g)),"
            + " max(abs(texture(_MainTex, v_uv + vec2(0.0, px.y)).g - g), abs(texture(_MainTex, v_uv - vec2(0.0, px.y)).g - g))); c = vec4(0.29, 0.14, 0.075, 1.0) * (e > 1.0 / 510.0 ? v_color.a : 0.0);");
        Add("Grayscale", "", Tone("_GrayscaleBaseColor", Engine.Color.Gray), Tone("_GrayscaleHighlightColor", Engine.Color.White), Tone("_GrayscaleOutlineColor", Engine.Color.Black));
        Add("Hub Button",
            "c.rgb = mix(c.rgb, vec3(c.a), _FlashAmount * texture(_MaskTex, v_place).a); vec4 o = texture(_OutlineTex, v_place) * v_color.a; c = o + c * (1.0 - o.a);",
            "CLEAR_UNSET", Picture("_MaskTex"), Picture("_OutlineTex"), Number("_FlashAmount"));
    }

    public static IReadOnlyList<Shader> All => all;

    /// <summary>None for an unknown name: the old shader then stays.</summary>
    public static Shader? ByName(string name) => byName.GetValueOrDefault(name);

    /// <summary>The number of a property name, the same for the whole run.</summary>
    public static int Property(string name)
    {
        lock (propertyIds)
        {
            if (!propertyIds.TryGetValue(name, out int id))
            {
                // The count before adding is the index the name is about to get; the lock keeps
                // the two collections in step when threads ask at once.
                propertyIds[name] = id = propertyNames.Count;
                propertyNames.Add(name);
            }
            return id;
        }
    }

    public static string NameOf(int property) => propertyNames[property];
}
