namespace Corvel.Downloads.Dlc;

/// <summary>Finds the file of a content key by way of two configurations.</summary>
public static class FileManager
{
    const string Tag = "FileManager";

    public static PathsConfiguration? DLCPaths { get; private set; }
    public static StructureConfiguration? DLCStructure { get; private set; }

    public static void Load()
    {
        DLCPaths = DataAsset.Create<PathsConfiguration>();
        DLCPaths.Load(DLCPaths.Key);
        DLCStructure = DataAsset.Create<StructureConfiguration>();
        DLCStructure.Load(DLCStructure.Key);
    }

    /// <summary>Empty, with a warning, when one of the two does not know it. `Load` comes first.</summary>
    public static string GetPath(string key)
    {
        if (!DLCStructure!.ContainsKey(key))
            Zizorada.LogWarningFormat(Tag, "Key {0} not found in DLC Structure!", key);
        string pathKey = DLCStructure[key];
        if (pathKey.Length == 0)
            return "";
        if (DLCPaths!.ContainsKey(pathKey))
            return DLCPaths[pathKey];
        Zizorada.LogWarningFormat(Tag, "Path Key {0} not found in DLC Paths!", pathKey);
        Zizorada.Log(Tag, $"Path Key {pathKey} Not found in DLC Paths!");
        return "";
    }
}
