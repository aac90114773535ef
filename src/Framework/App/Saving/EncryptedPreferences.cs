/*
 * Keeps texts in the preferences, with a hash as the name and an RC2 cipher in Base64 as the
 * value. The device identifier goes into the hash and also supplies the cipher's key and start, so
 * entries are bound to that identifier. `GetValue` undoes what `SetValue` did and answers null for
 * a missing or unreadable entry.
 */
using System.Globalization;
using System.Security.Cryptography;
using System.Text;

namespace Corvel.Saving;

/// <summary>Encrypted values among the preferences, for the time before the signed file is open.</summary>
public static class EncryptedPreferences
{
    /// <summary>
    /// The key's length goes in front and the device identifier behind: key "Score" with value "12"
    /// is encrypted as "512" and the identifier.
    /// </summary>
    public static void SetValue(string key, string value) =>
        Preferences.Set(GetHashString(key), Convert.ToBase64String(EncryptToByteArray(Length(key) + value + Device.Identifier)));

    public static string? GetValue(string key)
    {
        if (Preferences.GetText(GetHashString(key)) is not { Length: > 0 } stored)
            return null;
        try
        {
            // Cuts both ends off by their lengths: of "512" and the identifier, "12" is left.
            return DecryptByteArray(Convert.FromBase64String(stored)) is { } text
                ? text[Length(key).Length..^Device.Identifier.Length]
                : null;
        }
        catch (Exception e) when (e is FormatException or CryptographicException or ArgumentOutOfRangeException)
        {
            // Bad Base64, a failed decryption and a text too short for its two ends count as no
            // value; other exceptions pass through.
            return null;
        }
    }

    public static void RemoveKey(string key) => Preferences.Delete(GetHashString(key));

    static string Length(string key) => key.Length.ToString(CultureInfo.InvariantCulture);

    public static byte[] GetHash(string key) =>
        SHA1.HashData(
            Encoding.UTF8.GetBytes(
                FileStorage.SaltTokens.Get("KeyNamePrefix") + Device.Identifier + key + FileStorage.SaltTokens.Get("KeyNameSuffix")
            )
        );

    public static string GetHashString(string key) => Convert.ToHexString(GetHash(key));

    static (byte[] Key, byte[] Start) Secrets
    {
        get
        {
            string id = Device.Identifier;
            // The key is the first ten characters, the start the first eight bytes of the last
            // ten. A shorter identifier throws.
            return (Encoding.UTF8.GetBytes(id[..10]), Encoding.UTF8.GetBytes(id[^10..])[..8]);
        }
    }

    public static byte[] EncryptToByteArray(string text) => Rc2.Encrypt(Encoding.ASCII.GetBytes(text), Secrets.Key, Secrets.Start);

    public static string DecryptByteArray(byte[] bytes) => Encoding.ASCII.GetString(Rc2.Decrypt(bytes, Secrets.Key, Secrets.Start));
}
