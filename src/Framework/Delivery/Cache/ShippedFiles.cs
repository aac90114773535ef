namespace Corvel.Downloads.Requests;

/// <summary>What addresses such as "app:network/prod/icon.png" name: files that came with the game.</summary>
static class ShippedFiles
{
    public const string Scheme = "app";

    /// <summary>Where the file lies. A place without a file when there is none; nothing when the address leaves the game's folders.</summary>
    public static string? Find(string path)
    {
        string? place = null;
        foreach (string folder in Assets.Roots.Select(root => root.Folder).Append(Paths.Shipped))
        {
            if (!Paths.TryJoin(folder, path, out string file))
                return null;
            if (File.Exists(file))
                return file;
            place ??= file;
        }
        return place;
    }
}
