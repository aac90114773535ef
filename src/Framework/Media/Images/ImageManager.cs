using System.Collections.Concurrent;

namespace Corvel.Images;

/// <summary>Pictures in the app's own folders.</summary>
public static class ImageManager
{
    static readonly ConcurrentDictionary<string, Task> s_saving = [];

    static ImageManager() => Statics.OnReset(FinishSaving);

    public static void SaveTextureToDisk(string directory, string filename, Texture texture) =>
        SafeFile.Write(Path.Combine(directory, filename), texture.ToPng());

    /// <summary>Encodes and writes on another thread. Who asks for the file here meanwhile waits; a refusal is only logged.</summary>
    public static void SaveTextureLater(string directory, string filename, Texture texture)
    {
        string path = Path.Combine(directory, filename);
        FinishSaving(path);
        App.Quitting -= FinishSaving;
        App.Quitting += FinishSaving;
        var picture = new Texture(texture.PixelWidth, texture.PixelHeight, texture.Pixels); // outlives the given one
        s_saving[path] = Task.Run(() => SaveTextureToDisk(directory, filename, picture));
    }

    static void FinishSaving(string path)
    {
        if (!s_saving.TryRemove(path, out var saving))
            return;
        try
        {
            saving.GetAwaiter().GetResult();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"'{Path.GetFileName(path)}' was not written: {e.Message}");
        }
    }

    static void FinishSaving()
    {
        foreach (string path in s_saving.Keys)
            FinishSaving(path);
    }

    /// <summary>None when there is no such file, or no picture in it.</summary>
    public static Texture? LoadTextureFromDisk(string directory, string filename)
    {
        string path = Path.Combine(directory, filename);
        FinishSaving(path);
        try
        {
            return File.Exists(path) ? Texture.FromOwnBytes(File.ReadAllBytes(path)) : null;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"'{filename}' cannot be read: {e.Message}");
            return null;
        }
    }

    public static void DeleteFileFromDisk(string directory, string filename)
    {
        string path = Path.Combine(directory, filename);
        FinishSaving(path);
        if (File.Exists(path))
            File.Delete(path);
    }

    public static void RenameFileFromDisk(string oldDirectory, string oldFilename, string newDirectory, string newFilename)
    {
        string path = Path.Combine(oldDirectory, oldFilename);
        FinishSaving(path);
        if (File.Exists(path))
            File.Move(path, Path.Combine(newDirectory, newFilename), true);
    }
}
