/*
 * Registers the "Hub Button" shader as the module loads, with no caller needed. The flash mixes
 * the colour towards white scaled by alpha, before the mask cuts it and the outline is laid over
 * it, so the outline does not flash.
 */
using System.Runtime.CompilerServices;

namespace Corvel.CorvelNetwork;

/// <summary>An icon cut to its mask, which may flash, below its outline.</summary>
static class HubButtonShader
{
#pragma warning disable CA2255 // documents that are read before any code of the network runs name it
    [ModuleInitializer]
#pragma warning restore CA2255
    internal static void Add() =>
        Shaders.Add(
            "Hub Button",
            "c.rgb = mix(c.rgb, vec3(c.a), clamp(_FlashAmount, 0.0, 1.0)); c *= LAYER(_MaskTex).a; c = OVER(LAYER(_OutlineTex) * v_color.a, c);",
            ShaderProperty.Picture("_MaskTex"),
            ShaderProperty.Overlay("_OutlineTex"),
            ShaderProperty.Number("_FlashAmount")
        );
}
