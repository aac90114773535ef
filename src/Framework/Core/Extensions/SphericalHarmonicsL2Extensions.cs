/*
 * Adds lights to a light probe as directional lights. WithLights chains WithLight over a list, so
 * callers should go on with the returned probe, as it does.
 */
namespace Corvel.Extensions;

public static class SphericalHarmonicsL2Extensions
{
    public static LightProbe WithLight(this LightProbe self, Light light, Vector3 probePosition)
    {
        Need.Alive(light, nameof(light));
        if (light.Kind == LightKind.Point)
        {
            // This points from the probe to the light; its full length is still needed for the
            // attenuation.
            var direction = light.Transform.Position - probePosition;
            self.AddDirectionalLight(direction.Normalized, light.Color, CalculateQuadraticAttenuation(light, direction) * light.Intensity);
        }
        else if (light.Kind == LightKind.Directional)
            self.AddDirectionalLight(-light.Transform.Forward, light.Color, light.Intensity);
        else
            throw new NotSupportedException(light.Kind.ToString());
        return self;
    }

    /// <summary>
    /// Null lights are skipped, but an unsupported kind throws and ends the loop.
    /// </summary>
    public static LightProbe WithLights(this LightProbe self, IList<Light> lights, Vector3 probePosition)
    {
        ArgumentNullException.ThrowIfNull(lights);
        foreach (var light in lights)
            if (light != null)
                self = self.WithLight(light, probePosition);
        return self;
    }

    /// <summary>
    /// The direction must not be normalised: at distance 0 the result is 1, at half the range 1 /
    /// 7.25, at the full range 1 / 26.
    /// </summary>
    public static float CalculateQuadraticAttenuation(Light light, Vector3 direction)
    {
        Need.Alive(light, nameof(light));
        return 1 / (1 + 25 * direction.SquaredLength / (light.Range * light.Range));
    }
}
