namespace Corvel.CorvelNetwork;

public static class CorvelAndroidPackageIds
{
    internal const string Authenticator = "com.corvel.authenticator";

    /// <summary>The maker's games by their packages, and the program that tells the makers' own devices.</summary>
    public static readonly Dictionary<string, string> DEFAULT_PACKAGE_MAPPING = new(StringComparer.OrdinalIgnoreCase);

    static CorvelAndroidPackageIds()
    {
        Fill();
        Statics.OnReset(Fill);
    }

    static void Fill()
    {
        DEFAULT_PACKAGE_MAPPING.Clear();
        foreach (string code in (string[])["LBX", "MMT", "OTW", "WBG", "PSH", "ZLP", "TBH"])
            DEFAULT_PACKAGE_MAPPING["com.corvel." + code.ToLowerInvariant()] = code;
        DEFAULT_PACKAGE_MAPPING[Authenticator] = "Authenticator";
    }
}
