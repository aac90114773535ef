namespace Corvel.CorvelNetwork;

/// <summary>Which game comes after the one that was shown.</summary>
public static class CorvelNetworkHubCycle
{
    const string Tag = "CorvelNetwork";

    public enum eType
    {
        /// <summary>Always the first.</summary>
        NoCycle,

        /// <summary>The next, beginning anew with each run.</summary>
        SessionCycle,

        /// <summary>The next, over all runs.</summary>
        ResumeCycle,
    }

    public static eType CycleType(string? name)
    {
        if (string.IsNullOrEmpty(name))
            return eType.NoCycle;
        if (Enum.TryParse(name, true, out eType type) && Enum.IsDefined(type))
            return type;
        Zizorada.LogWarningFormat(Tag, "There is no cycle \"{0}\".", name);
        return eType.NoCycle;
    }
}
