namespace Corvel.QZB;

/// <summary>Makes the things of the step scenes from their templates.</summary>
public static class RecipeAssetsLoader
{
    internal const string Root = "Prefabs/GameScene/";

    static string PathOf(string itemName, string folder) =>
        Root + (folder.Trim('/') is { Length: > 0 } inner ? inner + "/" : "") + itemName;

    public static SceneObject? TemplateOf(string itemName, string folder) => Assets.ByPath<SceneObject>(PathOf(itemName, folder));

    public static bool Has(string itemName, string folder) => TemplateOf(itemName, folder) is not null;

    public static T? LoadAssetItem<T>(string itemName, string customPath = "")
        where T : class => LoadAssetItem(typeof(T), itemName, customPath) as T;

    public static object? LoadAssetItem(Type type, string itemName, string customPath = "") =>
        LoadAsset(type, itemName, string.IsNullOrEmpty(customPath) ? type.Name : customPath);

    public static T? LoadAsset<T>(string assetName, string assetPath)
        where T : class => LoadAsset(typeof(T), assetName, assetPath) as T;

    /// <summary>The component of a type on the new copy, or the copy itself.</summary>
    public static object? LoadAsset(Type? type, string assetName, string assetPath)
    {
        if (string.IsNullOrEmpty(assetName))
            return null;
        if (TemplateOf(assetName, assetPath) is not { } template)
        {
            Log.Error($"Resource {assetName} doesn't exist in this path {PathOf(assetName, assetPath)}");
            return null;
        }
        var copy = EngineObject.Copy(template);
        return type is null || type == typeof(SceneObject) ? copy : copy.Get(type);
    }
}
