/*
 * Finds colour and alpha separately, each from its own array, by walking to the first key at or
 * after the share. Keys are not sorted here, so they must be given in rising time. An empty array
 * gives white or full alpha.
 */
namespace Corvel.Engine;

/// <summary>Colours along the way from 0 to 1; alpha has keys of its own.</summary>
public sealed class Gradient
{
    public enum Blend
    {
        Mixed,
        Fixed,
    }

    public ColorKey[] Colors { get; set; } = [new(Color.White, 0), new(Color.White, 1)];
    public AlphaKey[] Alphas { get; set; } = [new(1, 0), new(1, 1)];
    public Blend Mode { get; set; }

    public void SetKeys(ColorKey[] colors, AlphaKey[] alphas)
    {
        Colors = colors;
        Alphas = alphas;
    }

    public Color At(float share)
    {
        share = Numbers.Clamp01(share);
        Color color = Color.White;
        for (int i = 0; i < Colors.Length; i++)
        {
            color = Colors[i].Color;
            // Past the last key the loop runs out and leaves that key's colour.
            if (Colors[i].Time < share)
                continue;
            // Fixed skips the mixing, so a key's colour reaches back to the key before: with keys
            // at 0.5 and 1, a share of 0.7 takes the second.
            if (i > 0 && Mode == Blend.Mixed)
                color = Color.Lerp(Colors[i - 1].Color, color, Numbers.InverseLerp(Colors[i - 1].Time, Colors[i].Time, share));
            break;
        }
        float alpha = 1;
        for (int i = 0; i < Alphas.Length; i++)
        {
            alpha = Alphas[i].Alpha;
            if (Alphas[i].Time < share)
                continue;
            if (i > 0 && Mode == Blend.Mixed)
                alpha = Numbers.Lerp(Alphas[i - 1].Alpha, alpha, Numbers.InverseLerp(Alphas[i - 1].Time, Alphas[i].Time, share));
            break;
        }
        // Replaces the alpha that the colour keys carry.
        return color.WithAlpha(alpha);
    }
}
