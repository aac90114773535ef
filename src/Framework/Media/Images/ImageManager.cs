using System.Collections.Concurrent;

namespace Corvel.Images;

/// <summary>Pictures of what a camera sees, and pictures in the app's own folders.</summary>
public static class ImageManager
{
    const string TargetPath = "Textures/";

    static readonly ConcurrentDictionary<string, Task> s_saving = [];

    /// <summary>What the disk should hold, but refuses: a picture, or none where one should be gone. It lasts until the game closes.</summary>
    static readonly ConcurrentDictionary<string, Texture?> s_refused = [];

    static ImageManager() =>
        Statics.OnReset(() =>
        {
            FinishSaving();
            s_refused.Clear();
        });

    /// <summary>
    /// A new picture of what a camera sees, or `destination` with it. The camera draws to a texture of the content, which it keeps, when
    /// one is named, and takes the picture's proportions for good when asked to.
    /// </summary>
    public static Texture? RenderToTexture(
        Camera? cameraToRender,
        int textureWidth,
        int textureHeight,
        Texture? destination = null,
        bool respectAspect = false,
        string? renderTexturePath = null,
        bool clearColourBuffer = false
    )
    {
        if (cameraToRender == null)
            return destination;
        var own = string.IsNullOrEmpty(renderTexturePath) ? null : Assets.ByPath<TargetTexture>(TargetPath + renderTexturePath);
        var film = own ?? TargetTexture.Borrow(textureWidth, textureHeight);
        if (clearColourBuffer)
            film.Clear(Color.Clear);
        if (respectAspect)
            cameraToRender.Aspect = (float)textureWidth / textureHeight;
        var before = cameraToRender.Target;
        cameraToRender.Target = film;
        cameraToRender.Draw();
        var seen = new AreaInt(0, 0, textureWidth, textureHeight);
        if (destination == null)
            destination = film.Read(seen);
        else
            film.Read(seen, destination);
        if (own is not null)
            return destination;
        cameraToRender.Target = before;
        TargetTexture.Return(film);
        return destination;
    }

    public static void SaveTextureToDisk(string directory, string filename, Texture texture) =>
        SafeFile.Write(Path.Combine(directory, filename), texture.ToPng());

    /// <summary>Encodes and writes on another thread. Who asks for the file here meanwhile waits, and gets the picture also when the disk refuses it.</summary>
    public static void SaveTextureLater(string directory, string filename, Texture texture)
    {
        string path = Path.Combine(directory, filename);
        FinishSaving(path);
        App.Quitting -= FinishSaving;
        App.Quitting += FinishSaving;
        var picture = Copy(texture); // outlives the given one
        s_saving[path] = Task.Run(() => TryChange(path, picture, () => SaveTextureToDisk(directory, filename, picture)));
    }

    /// <summary>It is gone for who asks for it here, also when the disk keeps it.</summary>
    public static void ForgetTexture(string directory, string filename)
    {
        string path = Path.Combine(directory, filename);
        FinishSaving(path);
        if (File.Exists(path))
            TryChange(path, null, () => File.Delete(path));
        else
            s_refused.TryRemove(path, out _);
    }

    static void TryChange(string path, Texture? wanted, Action change)
    {
        try
        {
            change();
            s_refused.TryRemove(path, out _);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"'{Path.GetFileName(path)}' stays as it was: {e.Message}");
            s_refused[path] = wanted;
        }
    }

    static Texture Copy(Texture texture) => new(texture.PixelWidth, texture.PixelHeight, texture.Pixels);

    static void FinishSaving(string path)
    {
        if (s_saving.TryRemove(path, out var saving))
            saving.GetAwaiter().GetResult();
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
        if (s_refused.TryGetValue(path, out var refused))
            return refused is null ? null : Copy(refused);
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
