namespace Corvel.QZB;

/// <summary>Ways of drawing that only this game needs.</summary>
static class KitchenShaders
{
    internal static void Add()
    {
        ShaderProperty[] tones =
        [
            ShaderProperty.Tone("_BaseColor", Color.Gray),
            ShaderProperty.Tone("_HighlightColor", Color.White),
            ShaderProperty.Tone("_OutlineColor", Color.Black),
        ];
        Shaders.Add("Icing", "", tones);
        Shaders.Add("GiftBoxColouring", "", tones);
        // They end inside the outline of what they lie on, which stays whole.
        Shaders.Add(
            "Sprinkles",
            Shaders.Masked,
            """
            const float line = 5.0;
            vec2 at = v_place * _IcingTex_ST.xy + _IcingTex_ST.zw;
            vec2 pixel = line / max(_IcingTex_Size, vec2(1.0));
            float inside = texture(_IcingTex, at).a;
            for (int i = 0; i < 8; i++)
                inside = min(inside, texture(_IcingTex, at + pixel * vec2(cos(0.7854 * float(i)), sin(0.7854 * float(i)))).a);
            c *= inside;
            """,
            ShaderProperty.Picture("_IcingTex")
        );
        // What is spread has no corners: neither between two strokes nor where a stroke leaves the picture. So its surroundings decide on each point.
        Shaders.Add(
            "Spread",
            """
            const int samples = 48;
            const float golden = 2.39996;
            const vec2 reach = vec2(0.08); // of the picture, which may be seen from the side
            float stroked = 0.0, spread = 0.0, all = 0.0;
            for (int i = 0; i < samples; i++)
            {
                float far = (float(i) + 0.5) / float(samples);
                vec2 at = v_place + sqrt(far) * reach * vec2(cos(golden * float(i)), sin(golden * float(i)));
                float stroke = (1.0 - far) * texture(_MainTex, at).a;
                stroked += stroke;
                spread += stroke * texture(_SrcTex, at).a;
                all += 1.0 - far;
            }
            c = LAYER(_SrcTex) * LAYER(_MaskTex).a * v_color.a;
            c *= smoothstep(0.42, 0.5, stroked / all) * smoothstep(0.34, 0.42, spread / all);
            """,
            ShaderProperty.Picture("_SrcTex"),
            ShaderProperty.Picture("_MaskTex")
        );
        // Each point of it flares up in its own moment.
        Shaders.Add(
            "Glitter",
            Shaders.Masked,
            """
            float flare = sin(_Moment + 27.0 * v_place.x + 5.0 * sin(6.0 * v_place.y));
            c *= 0.1 + 0.9 * flare * flare;
            """,
            ShaderProperty.Number("_Moment")
        );
        // Where the mask is darker each colour turns into its own deeper tone, the more the paler it is: no shade is grey.
        Shaders.Add(
            "Shaded Pattern",
            Shaders.Masked,
            """
            vec4 light = LAYER(_MaskTex);
            vec3 own = c.rgb / max(c.a, 0.001);
            float paleness = min(own.r, min(own.g, own.b));
            c.rgb = pow(own, vec3(1.0 + 10.0 * paleness * paleness * (1.0 - light.r / max(light.a, 0.001)))) * c.a;
            """
        );
        // The black line round the dough runs over what is mixed in, which would look sliced off there.
        Shaders.Add(
            "Cookie Dough Clip Height UnlitBlendColor",
            Shaders.Clipped,
            "c = OVER(LAYER(_MixInsTex) * t.a * v_color.a * smoothstep(0.0, 0.36, GREY(t)), c);",
            ShaderProperty.Overlay("_MixInsTex")
        );
        Shaders.Add(
            "Cookie",
            """
            c = OVER(LAYER(_ThickTex) * c.a, c);
            c = OVER(LAYER(_MixInsTex) * t.a * v_color.a, c);
            c = OVER(LAYER(_DetailsTex) * v_color.a, c);
            c = OVER(LAYER(_OutlineTex) * v_color.a, c);
            """,
            ShaderProperty.Overlay("_ThickTex"),
            ShaderProperty.Overlay("_DetailsTex"),
            ShaderProperty.Overlay("_OutlineTex"),
            ShaderProperty.Overlay("_MixInsTex")
        );
        Shaders.Add(
            "Syrup Drizzle",
            """
            float x = v_place.x;
            float lobes = min(_Cutoff, 0.1) * (0.5 + 0.25 * (sin(x * 38.0) + sin(x * 23.0 + 1.0)));
            if (LAYER(_DrizzleMask).r - lobes >= _Cutoff && _Cutoff < 1.0) discard;
            c *= LAYER(_GlassMask).a;
            """,
            ShaderProperty.Picture("_DrizzleMask"),
            ShaderProperty.Picture("_GlassMask"),
            ShaderProperty.Number("_Cutoff", 1)
        );
        Shaders.Add(
            "Slush Canvas",
            "if (v_world.y > _PositionTop) discard; c *= LAYER(_GlassMask).a;",
            ShaderProperty.Picture("_GlassMask"),
            ShaderProperty.Number("_PositionTop", float.MaxValue)
        );
    }
}
