/*
 * Pairs two float bounds, handed to Random.Range for a draw and to Numbers.Lerp for a blend by
 * ratio.
 */
namespace Corvel.Types;

[Authored]
public struct MinMaxFloat(float min, float max)
{
    public float Min = min;
    public float Max = max;

    public readonly void Deconstruct(out float min, out float max)
    {
        min = Min;
        max = Max;
    }

    public readonly float GetRandomValue() => Random.Range(Min, Max);

    public readonly float Lerp(float ratio) => Numbers.Lerp(Min, Max, ratio);
}
