/*
 * Tests quaternions for unusable or zero components.
 */
namespace Corvel.Extensions;

public static class QuaternionExtensions
{
    /// <summary>
    /// One NaN makes the sum NaN, as do opposite infinities. The zero test is exact, while
    /// IsDefault allows a small tolerance.
    /// </summary>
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
