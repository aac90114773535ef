namespace Corvel.Engine;

/// <summary>Light from all around a place: nine coefficients for each of red, green and blue.</summary>
public struct LightProbe
{
    [System.Runtime.CompilerServices.InlineArray(27)]
    struct Coefficients
    {
        float first;
    }

    Coefficients values;

    public float this[int channel, int coefficient]
    {
        readonly get => values[channel * 9 + coefficient];
        set => values[channel * 9 + coefficient] = value;
    }

    public void AddDirectionalLight(Vector3 d, Color color, float intensity)
    {
        ReadOnlySpan<float> basis =
        [
            0.2820948f,
            -0.4886025f * d.Y,
            0.4886025f * d.Z,
            -0.4886025f * d.X,
            1.0925484f * d.X * d.Y,
            -1.0925484f * d.Y * d.Z,
            0.3153916f * (3 * d.Z * d.Z - 1),
            -1.0925484f * d.X * d.Z,
            0.5462742f * (d.X * d.X - d.Y * d.Y),
        ];
        const float Norm = 2.9567931f; // a light of 1 seen from the front gives 1
        for (int channel = 0; channel < 3; channel++)
        for (int i = 0; i < 9; i++)
            this[channel, i] += basis[i] * color[channel] * intensity * Norm;
    }
}
