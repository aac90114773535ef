namespace Corvel.CorvelNetwork;

public static class CorvelAndroidPackageIds
{
    internal const string Authenticator = "com.corvel.authenticator";

    /// <summary>The maker's games by their packages, and the program that tells the makers' own devices.</summary>
    public static readonly Dictionary<string, string> DEFAULT_PACKAGE_MAPPING = new(StringComparer.OrdinalIgnoreCase)
    {
        ["com.corvel.lbx"] = "LBX",
        ["com.corvel.mmt"] = "MMT",
        ["com.corvel.otw"] = "OTW",
        ["com.corvel.wbg"] = "WBG",
        ["com.corvel.psh"] = "PSH",
        ["com.corvel.zlp"] = "ZLP",
        ["com.corvel.tbh"] = "TBH",
        [Authenticator] = "Authenticator",
    };
}
