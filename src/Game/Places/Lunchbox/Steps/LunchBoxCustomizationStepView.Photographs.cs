using System.Collections;
using Corvel.Gameplay.Drawing;

namespace Corvel.QZB;

/// <summary>A finished lunchbox is kept as pictures: what is painted, what is stuck on, and where it glitters.</summary>
public partial class LunchBoxCustomizationStepView<T>
{
    public const string SURFACE_LAYER_NAME = "LunchBoxSurface";
    Camera? m_PhotoCamera;

    public void TakeScreenshots()
    {
        if (m_PhotoCamera == null && Assets.ByPath<SceneObject>(GameConstants.PHOTO_CAMERA_PREFAB_PATH) is { } template)
            m_PhotoCamera = Copy(template).Get<Camera>();
        if (m_PhotoCamera == null || m_LunchBoxManager == null)
            return;
        EnableStickerParticleSystems(false);
        StartRoutine(Capture(m_PhotoCamera, m_LunchBoxManager));
    }

    /// <summary>One layer after the other, each exposed in one frame and developed in the next. In between the box looks as ever.</summary>
    IEnumerator Capture(Camera camera, LunchboxManager box)
    {
        var recipe = RecipeManager.Instance;
        camera.Mask = LayerMask.Of(SURFACE_LAYER_NAME);
        yield return Wait.EndOfFrame;
        EnableStickers(false);
        var (large, small) = Expose(camera, box);
        EnableStickers(true);
        yield return Wait.EndOfFrame;
        recipe.m_LunchBoxSurface = BakingPhotoManager.Develop(large);
        recipe.m_LunchBoxSurfaceThumbnail = BakingPhotoManager.Develop(small);
        yield return Wait.EndOfFrame;
        EnableLunchBoxDrawingAndBackground(false);
        (large, small) = Expose(camera, box);
        EnableLunchBoxDrawingAndBackground(true);
        yield return Wait.EndOfFrame;
        recipe.m_LunchBoxSurfaceStickers = BakingPhotoManager.Develop(large);
        recipe.m_LunchBoxSurfaceThumbnailStickers = BakingPhotoManager.Develop(small);
        yield return Wait.EndOfFrame;
        if (box.DrawingLayer?.GlitterMaskCanvas?.RenderTexture is { } glitter)
            recipe.m_LunchBoxSurfaceGlitter = DrawingHelper.RenderTextureToTexture2D(glitter);
        Destroy(camera.Owner);
        m_PhotoCamera = null;
    }

    /// <summary>Whole, without the lid's outline: one mask then serves every place that shows the box.</summary>
    static (TargetTexture Large, TargetTexture Small) Expose(Camera camera, LunchboxManager box)
    {
        var at = box.BackgroundLayer!.Transform.Position;
        camera.Transform.Position = at with { Z = CameraManager.Instance.MainCamera?.Transform.Position.Z ?? at.Z - 500 };
        var (mask, stickerMask) = (box.CurrentMask, box.CurrentStickerMask);
        box.OnShapeSet(null, null);
        var glitter = box.DrawingLayer?.GlitterMaskCanvas.Live?.Owner; // twinkles on by itself
        glitter?.Active = false;
        var (width, height) = ((int)GameConstants.SCREENSHOT_ASPECT.X, (int)GameConstants.SCREENSHOT_ASPECT.Y);
        int smallWidth = (int)MathF.Round((float)width / height * GameConstants.THUMBNAIL_PHOTO_HEIGHT);
        var large = BakingPhotoManager.Expose(camera, width, height);
        var small = BakingPhotoManager.Expose(camera, smallWidth, GameConstants.THUMBNAIL_PHOTO_HEIGHT);
        glitter?.Active = true;
        box.OnShapeSet(mask, stickerMask);
        return (large, small);
    }

    public void EnableStickers(bool enable)
    {
        foreach (var sticker in (SceneObject[])[.. m_LunchBoxManager?.StickerLayer?.Stickers ?? []])
            sticker.Live?.Active = enable;
    }

    public void EnableLunchBoxDrawingAndBackground(bool enable)
    {
        m_LunchBoxManager?.DrawingLayer?.Owner.Active = enable;
        m_LunchBoxManager?.BackgroundLayer?.Owner.Active = enable;
    }

    public void EnableStickerParticleSystems(bool enable)
    {
        foreach (var sticker in m_LunchBoxManager?.StickerLayer?.Stickers ?? [])
            if (sticker != null)
                foreach (var particles in sticker.GetAllInChildren<Particles>(true))
                    particles.Owner.Active = enable;
    }
}
