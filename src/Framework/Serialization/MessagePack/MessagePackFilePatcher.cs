/*
 * Swaps the serialized form of one value for that of another in files, without deserializing them.
 * Both values become bytes before a file is touched, so one that cannot be serialized leaves the
 * files as they are. Each file is then streamed through Copy into a ReplacingFile, which takes the
 * old file's place at the end.
 */
using System.Runtime.ExceptionServices;

namespace Corvel.Serialization.MessagePack;

/// <summary>Replaces a value in stored MessagePack files by another one, wherever its bytes occur.</summary>
public sealed class MessagePackFilePatcher
{
    /// <summary>Patches the files directly in the directory, several at once.</summary>
    public void Replace<T>(DirectoryInfo directory, T oldValue, T newValue)
    {
        ArgumentNullException.ThrowIfNull(directory);
        ArgumentNullException.ThrowIfNull(oldValue);
        ArgumentNullException.ThrowIfNull(newValue);
        var serializer = new MessagePackSerializer();
        byte[] newBytes = serializer.ToBytes(newValue);
        ReplaceBytes(directory, serializer.ToBytes(oldValue), newBytes);
    }

    public void Replace<T>(FileInfo file, T oldValue, T newValue)
    {
        ArgumentNullException.ThrowIfNull(file);
        ArgumentNullException.ThrowIfNull(oldValue);
        ArgumentNullException.ThrowIfNull(newValue);
        var serializer = new MessagePackSerializer();
        byte[] newBytes = serializer.ToBytes(newValue);
        ReplaceBytes(file, serializer.ToBytes(oldValue), newBytes);
    }

    static void ReplaceBytes(DirectoryInfo directory, byte[] oldValue, byte[] newValue)
    {
        try
        {
            // GetFiles returns a finished array, so the new files that ReplacingFile creates in
            // the same directory are not picked up as input.
            Parallel.ForEach(directory.GetFiles(), file => ReplaceBytes(file, oldValue, newValue));
        }
        catch (AggregateException e)
        {
            // Callers get the first error itself, with its stack trace, and not the wrapper. Files
            // completed before it stay patched.
            ExceptionDispatchInfo.Throw(e.InnerExceptions[0]);
        }
    }

    static void ReplaceBytes(FileInfo file, byte[] oldValue, byte[] newValue)
    {
        using var patched = new ReplacingFile(file.FullName);
        // The source has to be closed before Complete moves the new file over it. If Copy throws,
        // Complete is skipped and the old file stays.
        using (var source = new BufferedStream(file.OpenRead()))
            Copy(source, patched.Stream, oldValue, newValue);
        patched.Complete();
    }

    static void Copy(Stream source, Stream target, byte[] oldValue, byte[] newValue)
    {
        // Counts the bytes held back: they equal the start of oldValue and are not yet in the
        // target. They need no buffer, since oldValue itself supplies them when the match breaks
        // off.
        int matched = 0;
        for (int next = source.ReadByte(); next >= 0; next = source.ReadByte())
        {
            if (next == oldValue[matched])
            {
                if (++matched < oldValue.Length)
                    continue;
                // With old value 1 2 and new value 9, the source 5 1 2 7 becomes 5 9 7: the 1 is
                // held back, and the 2 completes the match.
                target.Write(newValue);
                matched = 0;
                continue;
            }
            target.Write(oldValue, 0, matched);
            matched = 0;
            target.WriteByte((byte)next); // never the beginning of a new match: files patched earlier were read this way
        }
        // The source may end within a match, and the bytes held back until then still belong to
        // the file.
        target.Write(oldValue, 0, matched);
    }
}
