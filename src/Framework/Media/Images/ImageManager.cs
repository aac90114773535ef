namespace Corvel.Images;

/// <summary>Pictures in the app's own folders.</summary>
public static class ImageManager
{
    public static void SaveTextureToDisk(string directory, string filename, Texture texture) =>
        SafeFile.Write(Path.Combine(directory, filename), texture.ToPng());

    /// <summary>None when there is no such file, or no picture in it.</summary>
    public static Texture? LoadTextureFromDisk(string directory, string filename)
    {
        string path = Path.Combine(directory, filename);
        return File.Exists(path) ? Texture.FromBytes(File.ReadAllBytes(path)) : null;
    }

    public static void DeleteFileFromDisk(string directory, string filename)
    {
        string path = Path.Combine(directory, filename);
        if (File.Exists(path))
            File.Delete(path);
    }

    public static void RenameFileFromDisk(string oldDirectory, string oldFilename, string newDirectory, string newFilename)
    {
        string path = Path.Combine(oldDirectory, oldFilename);
        if (File.Exists(path))
            File.Move(path, Path.Combine(newDirectory, newFilename), true);
    }
}
