namespace Corvel.QZB;

/// <summary>Builds a kept lunchbox again, from its shape and its pictures.</summary>
public static class LunchboxBuilder
{
    internal const string DefaultShape = "Lunchbox1";
    const string SmallBox = "Lunchbox";

    public static QZLunchbox? LoadLunchboxByIndex(string path, Transform anchor, int index) =>
        LoadLunchbox(path, anchor, GalleryItemManager.Instance.GetGalleryItem(index));

    public static QZLunchbox? LoadLastLunchboxCreated(string path, Transform anchor) =>
        LoadLunchboxByIndex(path, anchor, GalleryItemManager.Instance.GalleryItems.Count - 1);

    /// <summary>The one that goes to school: chosen on the shelf, else the newest.</summary>
    public static QZLunchbox? LoadPacked(string path, Transform anchor) =>
        RecipeManager.m_GalleryItemIndex is >= 0 and var chosen
            ? LoadLunchboxByIndex(path, anchor, chosen)
            : LoadLastLunchboxCreated(path, anchor);

    /// <summary>Without an item, a plain box.</summary>
    public static QZLunchbox? LoadLunchbox(string path, Transform anchor, GalleryItemData? item)
    {
        string? shape = item is null ? DefaultShape : item.ShapeID;
        if (string.IsNullOrEmpty(shape))
            return null;
        if (Assets.ByPath<SceneObject>(path + SmallBox) is not { } template || Template(ShapeLayer.ShapesPath, shape) is not { } large)
        {
            Log.Error($"Could not load from path: {path}{shape}");
            return null;
        }
        var made = EngineObject.Copy(template, anchor);
        (made.Transform.LocalPosition, made.Transform.LocalScale, made.Transform.LocalRotation) = (
            Vector3.Zero,
            Vector3.One,
            Quaternion.Identity
        );
        made.Get<SmallLunchbox>()?.Become(large.Get<LunchboxShape>()!);
        var box = made.Get<QZLunchbox>();
        if (item is null || box is null)
            return box;
        box.Dress(item.Thumbnail, item.ThumbnailStickerTexture, item.FullResolutionGlitter);
        item.HandOver();
        return box;
    }

    public static LunchboxShape? LoadFullResLunchbox(string path, GalleryItemData? galleryItem)
    {
        if (
            galleryItem is null
            || string.IsNullOrEmpty(path)
            || galleryItem.ShapeID is not { Length: > 0 } shape
            || galleryItem.FullResolutionTexture is null
        )
            return null;
        if (Template(path, shape) is not { } template)
            return null;
        var made = EngineObject.Copy(template);
        if (made.Get<LunchboxShape>() is not { } box)
        {
            EngineObject.Destroy(made);
            return null;
        }
        box.ApplySurfaceAndGlitterTextures(galleryItem);
        return box;
    }

    // A kept box of a shape that this version does not know is still a lunchbox.
    internal static SceneObject? Template(string path, string shape) =>
        Assets.ByPath<SceneObject>(path + shape) ?? Assets.ByPath<SceneObject>(path + DefaultShape);
}
