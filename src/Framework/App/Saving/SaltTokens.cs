using System.Security.Cryptography;

namespace Corvel.Saving.FileStorage;

/// <summary>The texts around everything that is signed: made once on this computer, readable by its user only, the same for every later version.</summary>
public static class SaltTokens
{
    static string? s_prefix;
    static string? s_suffix;

    public static string Prefix => s_prefix ??= Get("SignaturePrefix");
    public static string Suffix => s_suffix ??= Get("SignatureSuffix");

    internal static string Get(string name)
    {
        if (DeviceStore.Get(name) is { Length: > 0 } known)
            return known;
        string made = RandomNumberGenerator.GetString("ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789", 16);
        DeviceStore.Set(name, made);
        return made;
    }
}
