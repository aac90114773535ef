using System.Globalization;

namespace Corvel.Extensions;

public static class Vector2Extensions
{
    public static Vector2 Abs(this Vector2 self) => new(MathF.Abs(self.X), MathF.Abs(self.Y));

    public static Vector2 Div(this Vector2 self, Vector2 other) => self / other;

    public static Vector2 InverseScale(this Vector2 self, Vector2 other) => self / other;

    public static Vector2 Mul(this Vector2 self, Vector2 other) => self * other;

    public static Vector2 Max(this Vector2 self, Vector2 other) =>
        new(self.X > other.X ? self.X : other.X, self.Y > other.Y ? self.Y : other.Y);

    public static Vector2 Min(this Vector2 self, Vector2 other) =>
        new(self.X < other.X ? self.X : other.X, self.Y < other.Y ? self.Y : other.Y);

    public static float MaxComponent(this Vector2 self) => self.X > self.Y ? self.X : self.Y;

    public static bool IsNaN(this Vector2 self) => float.IsNaN(self.X) || float.IsNaN(self.Y);

    public static bool IsAnyComponentNaN(this Vector2 self) => self.IsNaN();

    public static bool IsInfinity(this Vector2 self) => float.IsInfinity(self.X) || float.IsInfinity(self.Y);

    public static bool IsAnyComponentInfinity(this Vector2 self) => self.IsInfinity();

    public static bool IsSameDirection(this Vector2 self, Vector2 other) => Vector2.Dot(self.Normalized, other.Normalized) >= 0;

    public static Vector2 GetRandom01() => new(Random.Value, Random.Value);

    public static Vector2[] GetCartesianProduct(IList<float> optionsX, IList<float> optionsY)
    {
        ArgumentNullException.ThrowIfNull(optionsX);
        ArgumentNullException.ThrowIfNull(optionsY);
        return [.. from x in optionsX from y in optionsY select new Vector2(x, y)];
    }

    public static string ToInvariantString(this Vector2 self) => string.Create(CultureInfo.InvariantCulture, $"({self.X}, {self.Y})");

    public static string ToStringInvariant(this Vector2 self) => self.ToInvariantString();

    public static Vector4 ToVector4(this Vector2 self, float z = 0, float w = 0) => new(self.X, self.Y, z, w);

    public static Vector4 ToVector3(this Vector2 self, float z = 0) => new(self.X, self.Y, z, 0);
}

public static class Vector3Extensions
{
    public static Vector3 Abs(this Vector3 self) => new(MathF.Abs(self.X), MathF.Abs(self.Y), MathF.Abs(self.Z));

    public static Vector3 Div(this Vector3 self, Vector3 other) => new(self.X / other.X, self.Y / other.Y, self.Z / other.Z);

    public static Vector3 InverseScale(this Vector3 self, Vector3 other) => self.Div(other);

    public static Vector3 Mul(this Vector3 self, Vector3 other) => Vector3.Scale(self, other);

    public static Vector3 Max(this Vector3 self, Vector3 other) =>
        new(self.X > other.X ? self.X : other.X, self.Y > other.Y ? self.Y : other.Y, self.Z > other.Z ? self.Z : other.Z);

    public static Vector3 Min(this Vector3 self, Vector3 other) =>
        new(self.X < other.X ? self.X : other.X, self.Y < other.Y ? self.Y : other.Y, self.Z < other.Z ? self.Z : other.Z);

    public static float MaxComponent(this Vector3 self) => (self.Y > self.Z ? self.Y : self.Z) is var m && self.X > m ? self.X : m;

    public static bool IsNaN(this Vector3 self) => float.IsNaN(self.X) || float.IsNaN(self.Y) || float.IsNaN(self.Z);

    public static bool IsAnyComponentNaN(this Vector3 self) => self.IsNaN();

    public static bool IsInfinity(this Vector3 self) => float.IsInfinity(self.X) || float.IsInfinity(self.Y) || float.IsInfinity(self.Z);

    public static bool IsAnyComponentInfinity(this Vector3 self) => self.IsInfinity();

    public static bool IsSameDirection(this Vector3 self, Vector3 other) => Vector3.Dot(self.Normalized, other.Normalized) >= 0;

    public static Vector3 GetRandom01() => new(Random.Value, Random.Value, Random.Value);

    public static Vector3[] GetCartesianProduct(IList<float> optionsX, IList<float> optionsY, IList<float> optionsZ)
    {
        ArgumentNullException.ThrowIfNull(optionsX);
        ArgumentNullException.ThrowIfNull(optionsY);
        ArgumentNullException.ThrowIfNull(optionsZ);
        return [.. from x in optionsX from y in optionsY from z in optionsZ select new Vector3(x, y, z)];
    }

    public static string ToInvariantString(this Vector3 self) =>
        string.Create(CultureInfo.InvariantCulture, $"({self.X}, {self.Y}, {self.Z})");

    public static string ToStringInvariant(this Vector3 self) => self.ToInvariantString();

    public static Vector4 ToVector4(this Vector3 self, float w = 0) => new(self.X, self.Y, self.Z, w);

    public static Vector3[] GetCubeVertices(float scale = 1)
    {
        float[] options = [-scale / 2, scale / 2];
        return GetCartesianProduct(options, options, options);
    }

    public static Vector3 Parse(this Vector3 self, string text)
    {
        text = text.Replace("(", "").Replace(")", "");
        string[] parts = text.Split(',');
        Span<float> f = stackalloc float[3];
        bool good = parts.Length == 3;
        for (int i = 0; good && i < 3; i++)
            good = float.TryParse(parts[i].Trim(), NumberStyles.Any, CultureInfo.InvariantCulture, out f[i]);
        if (good)
            return new Vector3(f[0], f[1], f[2]);
        Log.Warning("Cannot parse text: " + text);
        return Vector3.Zero;
    }
}

public static class Vector2IntExtensions
{
    public static Vector2Int Parse(this Vector2Int self, string text)
    {
        text = text.Replace("(", "").Replace(")", "");
        string[] parts = text.Split(',');
        static bool Read(string part, out int value) =>
            int.TryParse(part.Trim(), NumberStyles.Any, CultureInfo.InvariantCulture, out value)
            || int.TryParse(part.Trim(), NumberStyles.Any, CultureInfo.CurrentCulture, out value);
        if (parts.Length == 2 && Read(parts[0], out int x) && Read(parts[1], out int y))
            return new Vector2Int(x, y);
        Log.Warning("Cannot parse text: " + text);
        return default;
    }
}

public static class Vector3IntExtensions
{
    public static Vector3 Multiply(this Vector3Int self, float scalar) => new(self.X * scalar, self.Y * scalar, self.Z * scalar);
}

public static class QuaternionExtensions
{
    public static bool IsValid(this Quaternion self) =>
        !float.IsNaN(self.X + self.Y + self.Z + self.W) && !(self is { X: 0, Y: 0, Z: 0, W: 0 });

    public static bool IsAnyComponentNaN(this Quaternion self) =>
        float.IsNaN(self.X) || float.IsNaN(self.Y) || float.IsNaN(self.Z) || float.IsNaN(self.W);

    public static bool IsDefault(this Quaternion self) =>
        Numbers.NearlyEqual(self.X, 0)
        && Numbers.NearlyEqual(self.Y, 0)
        && Numbers.NearlyEqual(self.Z, 0)
        && Numbers.NearlyEqual(self.W, 0);
}

public static class SingleExtensions
{
    public static bool Approximately(this float self, float other, float tolerance) => MathF.Abs(self - other) <= tolerance;

    public static float ToNearestMultiple(this float self, float factor) =>
        (float)Math.Round((double)(self / factor), MidpointRounding.AwayFromZero) * factor;

    public static float ToNearestPower(this float self, float @base)
    {
        if (self <= 0)
            throw new ArgumentOutOfRangeException(nameof(self));
        if (@base <= 1)
            throw new ArgumentOutOfRangeException("base");
        return (float)Math.Pow(@base, Math.Round((float)(Math.Log(self) / Math.Log(@base))));
    }

    public static float ToNearestValue(this float self, IEnumerable<float> values)
    {
        ArgumentNullException.ThrowIfNull(values);
        float best = self;
        float bestDistance = float.MaxValue;
        foreach (float v in values)
            if (MathF.Abs(self - v) is var d && d < bestDistance)
            {
                best = v;
                bestDistance = d;
            }
        return best;
    }
}

public static class ColorExtensions
{
    public static Color Invert(this Color self, bool includeAlpha = false) =>
        new(1 - self.R, 1 - self.G, 1 - self.B, includeAlpha ? 1 - self.A : self.A);

    public static Color Premultiply(this Color self) => new(self.R * self.A, self.G * self.A, self.B * self.A, self.A);
}

public static class Color32Extensions
{
    public static Color32 Invert(this Color32 self, bool includeAlpha = false) =>
        new((byte)(255 - self.R), (byte)(255 - self.G), (byte)(255 - self.B), includeAlpha ? (byte)(255 - self.A) : self.A);
}

public static class SphericalHarmonicsL2Extensions
{
    public static LightProbe WithLight(this LightProbe self, Light light, Vector3 probePosition)
    {
        Need.Alive(light, nameof(light));
        if (light.Kind == LightKind.Point)
        {
            var direction = light.Transform.Position - probePosition;
            self.AddDirectionalLight(direction.Normalized, light.Color, CalculateQuadraticAttenuation(light, direction) * light.Intensity);
        }
        else if (light.Kind == LightKind.Directional)
            self.AddDirectionalLight(-light.Transform.Forward, light.Color, light.Intensity);
        else
            throw new NotSupportedException(light.Kind.ToString());
        return self;
    }

    public static LightProbe WithLights(this LightProbe self, IList<Light> lights, Vector3 probePosition)
    {
        ArgumentNullException.ThrowIfNull(lights);
        foreach (var light in lights)
            if (light != null)
                self = self.WithLight(light, probePosition);
        return self;
    }

    public static float CalculateQuadraticAttenuation(Light light, Vector3 direction)
    {
        Need.Alive(light, nameof(light));
        return 1 / (1 + 25 * direction.SquaredLength / (light.Range * light.Range));
    }
}
