/*
 * Destroys engine objects by the call that fits the running state, and turns names and values into
 * text.
 */
using System.Globalization;

namespace Corvel.Extensions;

public static class ObjectExtensions
{
    public static void Destroy(this EngineObject self)
    {
        Need.Alive(self, nameof(self));
        if (App.IsRunning)
            EngineObject.Destroy(self);
        else
            EngineObject.DestroyNow(self);
    }

    public static string GetNameWithoutClone(this EngineObject self)
    {
        Need.Alive(self, nameof(self));
        // Every "(Clone)" goes, so "Orc(Clone)(Clone)" gives "Orc".
        return string.IsNullOrEmpty(self.Name) ? self.Name : self.Name.Replace("(Clone)", "");
    }

    /// <summary>
    /// Null gives an empty string.
    /// </summary>
    public static string ToStringInvariant(this object? self) => string.Format(CultureInfo.InvariantCulture, "{0}", self);
}
