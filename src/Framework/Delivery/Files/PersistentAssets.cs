namespace Corvel.Downloads.FileIO;

/// <summary>The writable place, where downloads land.</summary>
public class PersistentAssets : AssetDirectory
{
    const string Tag = "PersistentAssets";

    public override string PathDirectory => Paths.Data;

    public void Delete(string relativePath)
    {
        string path = Resolve(relativePath);
        if (!File.Exists(path))
        {
            Zizorada.LogWarningFormat(Tag, "Trying to delete File which doesn't exist! ({0})", path);
            return;
        }
        try
        {
            File.Delete(path);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Zizorada.LogError(Tag, e.ToString());
        }
    }
}
