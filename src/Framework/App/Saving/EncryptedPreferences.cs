using System.Globalization;
using System.Security.Cryptography;
using System.Text;

namespace Corvel.Saving
{
    /// <summary>Encrypted values among the preferences, for the time before the signed file is open.</summary>
    public static class EncryptedPreferences
    {
        /// <summary>Some systems' OpenSSL comes without the old cipher. There the value stays readable, as it is in the signed file.</summary>
        public static void SetValue(string key, string value)
        {
            try
            {
                Preferences.Set(GetHashString(key), Convert.ToBase64String(EncryptToByteArray(Length(key) + value + Device.Identifier)));
                Preferences.Delete(key);
            }
            catch (CryptographicException)
            {
                Preferences.Set(key, value);
            }
        }

        public static string? GetValue(string key)
        {
            if (Preferences.TypeOf(key) == typeof(string))
                return Preferences.GetText(key);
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

        public static void RemoveKey(string key)
        {
            Preferences.Delete(GetHashString(key));
            Preferences.Delete(key);
        }

        static string Length(string key) => key.Length.ToString(CultureInfo.InvariantCulture);

        public static byte[] GetHash(string key) =>
            SHA1.HashData(
                Encoding.UTF8.GetBytes(
                    FileStorage.SaltTokens.Get("KeyNamePrefix") + Device.Identifier + key + FileStorage.SaltTokens.Get("KeyNameSuffix")
                )
            );

        public static string GetHashString(string key) => Convert.ToHexString(GetHash(key));

        static RC2 Cipher()
        {
            string id = Device.Identifier;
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
