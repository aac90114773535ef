namespace Corvel.Downloads.FileIO;

/// <summary>What the plug-in of an Android build offers: there, shipped files lie inside the installed package.</summary>
public interface IAndroidFiles
{
    bool FileExists(string path);
    byte[]? LoadFileBytes(string path);
    string? LoadFileText(string path);
    void RegisterCallbackHandler(string objectName);
}

/// <summary>Shipped files through the plug-in. Without one nothing is found, and shipped files are plain files.</summary>
public static class AndroidFileHelper
{
    public const string JavaClassName = "com.corvel.downloads.AssetDownloader";

    public static IAndroidFiles? PlugIn { get; set; }

    public static bool Exists(string path) => PlugIn is { } plugIn && plugIn.FileExists(path);

    public static byte[]? ReadAllBytes(string path) => PlugIn?.LoadFileBytes(path);

    public static string? ReadAllText(string path) => PlugIn?.LoadFileText(path);

    public static void RegisterCallbackHandler(SceneObject caller) => PlugIn?.RegisterCallbackHandler(caller.Name);
}
