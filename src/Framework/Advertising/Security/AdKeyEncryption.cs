using System.Security.Cryptography;
using System.Text;

namespace Corvel.Advertising.Security;

public static class AdKeyEncryption
{
    /// <summary>SHA-512 of the data followed by the salt, in spite of the name.</summary>
    public static string SHA1HashStringForUTF8String(string salt, string data) =>
        Convert.ToHexStringLower(SHA512.HashData(Encoding.UTF8.GetBytes(data + salt)));
}
