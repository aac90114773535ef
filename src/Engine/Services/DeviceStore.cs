namespace Corvel.Engine;

/// <summary>Texts by key in the user's settings folder, for this user's eyes only: they survive the deletion of the game's data.</summary>
public static class DeviceStore
{
    const int Attempts = 20;
    const int MillisecondsBetweenAttempts = 50;

    static readonly Dictionary<string, string> refused = [];

    static DeviceStore() => Statics.OnReset(refused.Clear);

    static string FileOf(string key) =>
        Path.Combine(
            Paths.Settings,
            "Device",
            Convert.ToHexStringLower(System.Security.Cryptography.SHA256.HashData(System.Text.Encoding.UTF8.GetBytes(key)))[..24] + ".txt"
        );

    /// <summary>Waits for a backup or scanner that holds the file: a new text in its place would cost what the old one signed.</summary>
    public static string? Get(string key)
    {
        if (refused.TryGetValue(key, out string? waiting))
            return waiting;
        for (int attempt = 1; ; attempt++)
            try
            {
                return File.Exists(FileOf(key)) ? File.ReadAllText(FileOf(key)) : null;
            }
            catch (IOException) when (attempt < Attempts)
            {
                Thread.Sleep(MillisecondsBetweenAttempts);
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                return null;
            }
    }

    /// <summary>False when the disk refuses; the value is kept for `Complete`.</summary>
    public static bool Set(string key, string value)
    {
        bool isWritten = SafeFile.TryWrite(FileOf(key), value, isPrivate: true);
        if (isWritten)
            refused.Remove(key);
        else
            refused[key] = value;
        return isWritten;
    }

    /// <summary>Writes what the disk has refused so far. What is signed with a key that is not stored could never be read again.</summary>
    public static bool Complete()
    {
        if (refused.Count > 0)
            foreach (var (key, value) in refused.ToArray())
                Set(key, value);
        return refused.Count == 0;
    }

    public static void Delete(string key)
    {
        refused.Remove(key);
        if (File.Exists(FileOf(key)))
            File.Delete(FileOf(key));
    }
}
