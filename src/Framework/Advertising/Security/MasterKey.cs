/*
 * Reads a list of units and its expected hash from a JSON asset and compares that hash with one
 * computed from the units and a salt. Load has to run before SecuritySignMatch, which otherwise
 * has nothing to compare.
 */
using System.Collections;
using Corvel.Json;
using static Corvel.Advertising.AdvertisementConsole;

namespace Corvel.Advertising.Security;

/// <summary>The units of a service with a checksum, so that a service can refuse those of others.</summary>
public class MasterKey
{
    public static class Keys
    {
        public const string IDs = "ids";
        public const string HASH = "hash";
    }

    public sealed class KeyInfo
    {
        public List<string> Ids { get; } = [];
        public string Hash { get; } = "";

        public KeyInfo(Hashtable table)
        {
            // Entries that are not strings are dropped; without a list Ids stays empty.
            if (table[Keys.IDs] is ArrayList ids)
                Ids = [.. ids.OfType<string>()];
            if (table[Keys.HASH] is string hash)
                Hash = hash;
        }
    }

    readonly KeyInfo? m_LiveKeysInfo;
    string? m_ComputedHash;

    public MasterKey(string resourcePath)
    {
        // Without a readable asset the key info stays null: IsSupported is false and AppKeys is
        // empty.
        if (resourcePath.Length == 0 || !Assets.Exists(resourcePath) || Assets.ByPath<TextAsset>(resourcePath) is not { } text)
            return;
        if (CorvelJson.JSONDecode(text.Text) is Hashtable table)
            m_LiveKeysInfo = new KeyInfo(table);
    }

    /// <summary>There is a list of units.</summary>
    public bool IsSupported => m_LiveKeysInfo is not null;
    public IReadOnlyList<string> AppKeys => m_LiveKeysInfo?.Ids ?? [];

    public void Load(string salt)
    {
        // The units are joined in list order without separators, so their order matters: a and b
        // with salt s hash the text abs.
        if (m_LiveKeysInfo is not null)
            m_ComputedHash = AdKeyEncryption.SHA1HashStringForUTF8String(salt, string.Concat(m_LiveKeysInfo.Ids));
    }

    public bool SecuritySignMatch()
    {
        // A missing hash counts as no match. The comparison heeds case, and the computed hash is
        // in lower case.
        if (m_LiveKeysInfo is { Hash.Length: > 0 } keys && keys.Hash == m_ComputedHash)
            return true;
        LogMessage(eLevel.ERROR, "Security Sign did not Match");
        return false;
    }
}
