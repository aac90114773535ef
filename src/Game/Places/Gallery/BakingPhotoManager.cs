/*
 * Takes pictures with a camera of its own and keeps the latest dessert and recipe photos. Instance
 * creates the manager on first use, and MakeCamera copies the photo camera from its prefab. Before
 * a photo, Aim gives that camera the main camera's position and size, and RenderToTexture draws
 * the picture. TakePictureOf works without the instance and uses a temporary camera, while Expose
 * and Develop split a photograph into two steps that must be called as a pair.
 */
using Corvel.Images;

namespace Corvel.QZB;

/// <summary>Photographs the finished dish, for the child's album and for lunch.</summary>
public class BakingPhotoManager : Component
{
    public const int RECIPE_PHOTO_SIZE = 512;
    public const int DESSERT_PHOTO_WIDTH = 1024;
    public const int DESSERT_PHOTO_HEIGHT = 768;
    public const string PHOTO_CAMERA_PREFAB_PATH = GameConstants.PHOTO_CAMERA_PREFAB_PATH;

    const string LayerOfOne = "LunchBoxSurface";
    const float CameraDistance = 200;

    static BakingPhotoManager? m_Instance;

    Texture? m_DessertPhoto;
    Texture? m_RecipePhoto;
    Camera? m_DessertPhotoCamera;
    int m_DessertPhotoWidth = DESSERT_PHOTO_WIDTH;

    /// <summary>
    /// The field is set by OnWake of the new component, not here, so later calls find the same
    /// manager.
    /// </summary>
    public static BakingPhotoManager Instance
    {
        get
        {
            if (m_Instance != null)
                return m_Instance;
            var made = new SceneObject("BakingPhotoManager", RecipeManager.Instance.Owner).Add<BakingPhotoManager>();
            made.MakeCamera();
            return made;
        }
    }
    /// <summary>
    /// Lets a caller ask without creating a manager, as Instance would.
    /// </summary>
    public static bool IsInstanceNull => m_Instance == null;

    public Texture? DessertPhoto
    {
        get => m_DessertPhoto;
        set => Keep(ref m_DessertPhoto, value);
    }
    public Texture? RecipePhoto
    {
        get => m_RecipePhoto;
        set => Keep(ref m_RecipePhoto, value);
    }
    public Camera? DessertPhotoCamera => m_DessertPhotoCamera;
    public int DessertPhotoWidth
    {
        set => m_DessertPhotoWidth = value;
    }

    /// <summary>
    /// The manager owns the photo it keeps: a different value destroys the old texture at once, so
    /// nobody may go on using that one. Setting the same texture again leaves it intact.
    /// </summary>
    static void Keep(ref Texture? photo, Texture? value)
    {
        if (!ReferenceEquals(photo, value))
            DestroyNow(photo);
        photo = value;
    }

    protected override void OnWake() => m_Instance = this;

    protected override void OnDestroyed()
    {
        // An instance that is no longer the current one must not clear the reference to its
        // successor.
        if (ReferenceEquals(m_Instance, this))
            m_Instance = null;
    }

    static Camera? MainCamera => CameraManager.Instance.MainCamera ?? Camera.Main;

    void MakeCamera()
    {
        if (Assets.ByPath<SceneObject>(PHOTO_CAMERA_PREFAB_PATH) is { } template && template.Get<Camera>() is not null)
        {
            m_DessertPhotoCamera = Copy(template, Transform).Get<Camera>()!;
            m_DessertPhotoCamera.Transform.LocalPosition = default;
            // Switched off so that it does not draw by itself on top of the game.
            m_DessertPhotoCamera.Enabled = false;
        }
        // Fits the width to the screen at a fixed height of 768: an aspect of 1.5 gives 1152.
        // Fractions are cut off.
        if (MainCamera is { } main)
            m_DessertPhotoWidth = (int)(main.Aspect * DESSERT_PHOTO_HEIGHT);
    }

    public Texture? TakeDessertPhoto(LayerMask cullingLayers) =>
        DessertPhoto = TakeDessertPhoto(m_DessertPhotoWidth, DESSERT_PHOTO_HEIGHT, cullingLayers);

    /// <summary>
    /// Returns the picture without keeping it, so it does not replace DessertPhoto and the caller
    /// has to look after it.
    /// </summary>
    public Texture? TakeDessertPhoto(int photoWidth, int photoHeight, LayerMask cullingLayers)
    {
        Aim(cullingLayers);
        return RenderToTexture(m_DessertPhotoCamera, photoWidth, photoHeight);
    }

    /// <summary>
    /// Uses the fixed 1024 by 768, whatever the screen's aspect, and replaces the kept recipe
    /// photo.
    /// </summary>
    public Texture? TakeRecipePhoto()
    {
        Aim(LayerMask.Of("Default", "Eatable", "NonEatable"));
        return RecipePhoto = RenderToTexture(m_DessertPhotoCamera, DESSERT_PHOTO_WIDTH, DESSERT_PHOTO_HEIGHT);
    }

    /// <summary>
    /// Without a photo camera this does nothing; without a main camera the layers are set, but
    /// position and size stay as they were.
    /// </summary>
    void Aim(LayerMask layers)
    {
        if (m_DessertPhotoCamera == null)
            return;
        m_DessertPhotoCamera.Mask = layers;
        if (MainCamera is { } main)
            (m_DessertPhotoCamera.Transform.Position, m_DessertPhotoCamera.OrthographicSize) = (
                main.Transform.Position,
                main.OrthographicSize
            );
    }

    /// <summary>What a camera sees, in exactly the size asked for: a new picture, or painted into a given one.</summary>
    public static Texture? RenderToTexture(Camera? cameraToRender, int textureWidth, int textureHeight, Texture? destination = null) =>
        ImageManager.RenderToTexture(cameraToRender, textureWidth, textureHeight, destination);

    /// <summary>One thing alone, whatever stands before and behind it, and of the world around it as much as `size`.</summary>
    public static Texture? TakePictureOf(SceneObject thing, Vector3 middle, Vector2 size, int density)
    {
        if (Assets.ByPath<SceneObject>(PHOTO_CAMERA_PREFAB_PATH) is not { } template)
            return null;
        var camera = Copy(template).Get<Camera>()!;
        camera.Mask = LayerMask.Of(LayerOfOne);
        // An orthographic size is half the visible height, so a size.Y of 300 needs 150.
        camera.OrthographicSize = size.Y / 2;
        camera.Transform.Position = middle - new Vector3(0, 0, CameraDistance);
        int shown = thing.Layer;
        // The camera sees this layer alone, so the thing stands on it just for the picture and
        // gets its former layer back afterwards.
        thing.SetLayer(Layers.ByName(LayerOfOne), true);
        // Cut to whole units before the multiplication: 150.6 at a density of 2 gives 300 pixels.
        var picture = RenderToTexture(camera, (int)size.X * density, (int)size.Y * density);
        thing.SetLayer(shown, true);
        Destroy(camera.Owner);
        return picture;
    }

    /// <summary>The first half of a photograph: what the camera sees now. The other half, `Develop`, may wait for a later frame.</summary>
    public static TargetTexture Expose(Camera camera, int width, int height)
    {
        // The film is borrowed, and Develop has to be called to give it back.
        var film = TargetTexture.Borrow(width, height);
        var old = camera.Target;
        camera.Target = film;
        camera.Draw();
        // The former target is put back, so the camera goes on drawing where it did before.
        camera.Target = old;
        return film;
    }

    /// <summary>
    /// Reads the picture before the film is returned. After that the film may be lent out again, so
    /// the caller must not use it or develop it twice.
    /// </summary>
    public static Texture Develop(TargetTexture film)
    {
        var picture = film.Read();
        TargetTexture.Return(film);
        return picture;
    }
}
