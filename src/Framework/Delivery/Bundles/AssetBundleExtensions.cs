using Corvel.Sprites;

namespace Corvel.Downloads.Extensions;

public static class AssetBundleExtensions
{
    /// <summary>The sprites of a template in the bundle; none when it holds no such template.</summary>
    public static CorvelSpriteAtlasData? LoadAtlasData(this Bundle bundle, string name) =>
        bundle.Load<SceneObject>(name)?.Get<CorvelSpriteAtlasData>();
}
