/*
 * Places the syrup on a glass and fits its material to it, with a mask for the glass and one
 * tiling and offset shared by the main picture and the drizzle mask.
 */
namespace Corvel.QZB.Desserts.Milkshake;

public class SyrupDrizzleData : GlassPartData
{
    const string GlassMask = "_GlassMask";
    const string MainTex = "_MainTex";
    const string DrizzleMask = "_DrizzleMask";

    [Authored]
    Texture? _glassMask;

    [Authored]
    Vector2 _tiling = Vector2.One;

    [Authored]
    Vector2 _offset;

    public void ApplyTo(Milkshake milkshake)
    {
        if (milkshake.SyrupHandler is not { } syrup)
            return;
        Place(syrup.Transform);
        // SyrupHandler fetches its material when it wakes; without one only the placement is
        // applied.
        if (syrup.Material is not { } material)
            return;
        material.SetTexture(GlassMask, _glassMask);
        foreach (string picture in (ReadOnlySpan<string>)[MainTex, DrizzleMask])
        {
            material.SetTextureScale(picture, _tiling);
            material.SetTextureOffset(picture, _offset);
        }
    }
}
