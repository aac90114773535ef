using Corvel.Extensions;

namespace Corvel.Analytics.Amplitude;

public static class AmplitudeExtension
{
    public static Dictionary<string, object> ToObjValue(this Dictionary<string, string> map) =>
        map.ToDictionary(p => p.Key, p => (object)p.Value);
}
