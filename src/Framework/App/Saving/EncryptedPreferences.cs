using System.Globalization;
using System.Security.Cryptography;
using System.Text;

namespace Corvel.Saving
{
    /// <summary>Encrypted values among the preferences, for the time before the signed file is open.</summary>
    public static class EncryptedPreferences
    {
        /// <summary>Some systems' OpenSSL comes without it.</summary>
        static readonly Lazy<bool> s_hasOldCipher = new(static () =>
        {
            try
            {
                using var cipher = RC2.Create();
                return cipher.EncryptCbc(new byte[1], cipher.IV).Length > 0;
            }
            catch (CryptographicException)
            {
                return false;
            }
        });

        public static void SetValue(string key, string value) =>
            Preferences.Set(GetHashString(key), Convert.ToBase64String(EncryptToByteArray(Length(key) + value + Device.Identifier)));

        public static string? GetValue(string key)
        {
            if (Preferences.GetText(GetHashString(key)) is not { Length: > 0 } stored)
                return null;
            try
            {
                return DecryptByteArray(Convert.FromBase64String(stored)) is { } text
                    ? text[Length(key).Length..^Device.Identifier.Length]
                    : null;
            }
            catch (Exception e) when (e is FormatException or CryptographicException or ArgumentOutOfRangeException)
            {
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

        static SymmetricAlgorithm Cipher()
        {
            string id = Device.Identifier;
            if (!s_hasOldCipher.Value)
            {
                var today = Aes.Create();
                (today.Key, today.IV) = (
                    SHA256.HashData(Encoding.UTF8.GetBytes(id)),
                    SHA256.HashData(Encoding.UTF8.GetBytes(id[^10..]))[..16]
                );
                return today;
            }
            var cipher = RC2.Create();
            cipher.KeySize = 80;
            (cipher.Key, cipher.IV) = (Encoding.UTF8.GetBytes(id[..10]), Encoding.UTF8.GetBytes(id[^10..])[..8]);
            return cipher;
        }

        public static byte[] EncryptToByteArray(string text)
        {
            using var cipher = Cipher();
            return cipher.EncryptCbc(Encoding.ASCII.GetBytes(text), cipher.IV);
        }

        public static string DecryptByteArray(byte[] bytes)
        {
            using var cipher = Cipher();
            return Encoding.ASCII.GetString(cipher.DecryptCbc(bytes, cipher.IV));
        }
    }
}
