/*
 * Pairs two whole-number bounds for random draws and blending; Lerp returns a float, so fractions
 * between them survive.
 */
namespace Corvel.Types;

[Authored]
public struct MinMaxInt(int min, int max)
{
    public int Min = min;
    public int Max = max;

    public readonly void Deconstruct(out int min, out int max)
    {
        min = Min;
        max = Max;
    }

    public readonly int GetRandomValue() => Random.Range(Min, Max);

    public readonly float Lerp(float ratio) => Numbers.Lerp(Min, Max, ratio);
}
