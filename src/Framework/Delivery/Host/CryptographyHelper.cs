/*
 * Streams a file through a hash algorithm and gives the digest as text. The methods named after an
 * algorithm only choose a factory; the private overload creates the algorithm, reads the file and
 * disposes both.
 */
using System.Security.Cryptography;

namespace Corvel.Downloads.Utilities;

/// <summary>Digests of files in lower-case hexadecimal; empty for a file that can't be read.</summary>
public static class CryptographyHelper
{
    const string Tag = "CryptographyHelper";

    public static string Md5(string fileName) => Hash(fileName, MD5.Create);

    public static string Sha1(string fileName) => Hash(fileName, SHA1.Create);

    public static string Sha256(string fileName) => Hash(fileName, SHA256.Create);

    public static string Sha512(string fileName) => Hash(fileName, SHA512.Create);

    public static string Hash(string fileName) => throw new NotImplementedException("A digest needs an algorithm.");

    static string Hash(string fileName, Func<HashAlgorithm?> create)
    {
        try
        {
            using var algorithm = create();
            if (algorithm is null)
            {
                Zizorada.Log(Tag, "MethodInfo is null. Returning Empty string");
                return "";
            }
            using var stream = File.OpenRead(fileName);
            return Convert.ToHexStringLower(algorithm.ComputeHash(stream));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or ArgumentException)
        {
            // A missing, locked or forbidden file ends here. Test for the empty text before
            // comparing digests, or two unreadable files pass as equal. An existing file of zero
            // bytes still gets a full digest, 32 digits for MD5.
            return "";
        }
    }
}
