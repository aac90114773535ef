using System.Collections.Concurrent;

namespace Corvel.Engine;

/// <summary>Writes files so that a kill or a full disk leaves the old one or the new one, never half of one.</summary>
public static class SafeFile
{
    // No space, no quota; on Windows a full disk and a full handle.
    static readonly int[] s_full = OperatingSystem.IsWindows() ? [unchecked((int)0x80070070), unchecked((int)0x80070027)] : [28, 69, 122];

    static readonly ConcurrentDictionary<string, bool> s_refused = new();

    /// <summary>Whether this trouble with a file is the first since it was last written. What is tried again and again reports only that.</summary>
    public static bool IsNews(string path) => s_refused.TryAdd(path, true);

    /// <summary>Whether the disk is full, and not merely shut to us.</summary>
    public static bool IsFull(Exception refusal) => refusal is IOException && s_full.Contains(refusal.HResult);

    /// <summary>A private file can be read by nobody but its user.</summary>
    public static void Write(string path, ReadOnlySpan<byte> bytes, bool isPrivate = false)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        string beside = path + ".new";
        var options = new FileStreamOptions
        {
            Mode = FileMode.Create,
            Access = FileAccess.Write,
            Share = FileShare.None,
        };
        if (isPrivate)
        {
            File.Delete(beside); // one that a kill left behind would keep its rights
            if (!OperatingSystem.IsWindows())
                options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        }
        using (var stream = new FileStream(beside, options))
        {
            stream.Write(bytes);
            stream.Flush(true);
        }
        File.Move(beside, path, true);
        s_refused.TryRemove(path, out _);
    }

    public static void Write(string path, string text, bool isPrivate = false) =>
        Write(path, System.Text.Encoding.UTF8.GetBytes(text), isPrivate);

    /// <summary>False and a warning when the disk refuses.</summary>
    public static bool TryWrite(string path, string text, bool isPrivate = false)
    {
        try
        {
            Write(path, text, isPrivate);
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            if (IsNews(path))
                Log.Warning($"'{Path.GetFileName(path)}' was not written: {e.Message}");
            return false;
        }
    }
}
