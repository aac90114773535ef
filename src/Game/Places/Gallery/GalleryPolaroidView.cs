using Corvel.Images;
using Corvel.Permissions;

namespace Corvel.QZB;

/// <summary>One kept lunchbox, large on a photograph, which can be kept outside the game too.</summary>
public class GalleryPolaroidView : GalleryView
{
    public const string FULL_RES_BUILD_PATH = "Prefabs/LunchboxCustomization/LunchboxShapes/";
    static readonly Dictionary<string, Vector3> LunchBoxAnchorScale = Enumerable
        .Range(1, 12)
        .ToDictionary(n => "Lunchbox" + n, n => n is 8 or 9 or 11 or 12 ? new Vector3(0.4f, 0.4f, 1) : new Vector3(0.5f, 0.5f, 1));
    static readonly Dictionary<string, Vector3> LunchBoxAnchorPosition = Enumerable
        .Range(1, 12)
        .ToDictionary(
            n => "Lunchbox" + n,
            n => new Vector3(
                0,
                n == 8 ? 0
                    : n is 9 or 12 ? 25
                    : 50
            )
        );

    public Transform? m_PolaroidLunchboxAnchor;
    public Transform? m_FullScreenLunchboxAnchor;
    public Transform? m_OffScreenBottomLeftAnchor;
    public Transform? m_OffScreenBottomRightAnchor;
    const float GrowSeconds = 0.25f;
    const float SizeOnShelf = 0.2f;

    /// <summary>All that grows out of the lunchbox's place on the shelf, and goes back there.</summary>
    [Authored]
    Transform? _photograph;

    /// <summary>Beside the screen until the small photographs in it are taken.</summary>
    [Authored]
    Transform? _strip;

    const float StripWidth = 200;

    const string PictureNameKey = "LUNCHBOX_PICTURE_NAME";
    const int PictureDensity = 2;
    static readonly Vector2 s_pictureSize = new(640, 704);

    [Authored]
    SceneObject? _paper;

    [Authored]
    ShareButton? _saveButton;

    [Authored]
    GalleryTray? _tray;

    int m_GalleryItemIndex = -1;
    QZLunchbox? _pictures;
    Transform? _frame;
    Transform? _maskSize;

    public static float RenderWidth => Window.Width;
    public static float RenderHeight => Window.Height;

    public override void OnViewLoaded(Dictionary<string, object?>? parameters)
    {
        base.OnViewLoaded(parameters);
        _saveButton.Live?.ButtonFiredResponse += AskToSave;
        if (_tray != null)
        {
            _tray.m_OnGalleryItemTapAction = Exchange;
            _tray.Owner.Active = GalleryItemManager.Instance.GalleryItems.Count > 1; // else there is nothing to choose
        }
        if (parameters?.GetValueOrDefault(GameConstants.GALLERY_TEXTURE_INDEX) is int index)
            ShowLunchbox(index);
        if (m_OffScreenBottomLeftAnchor is { } left)
            left.Position = left.Position with { X = -RenderWidth / 2 };
        if (m_OffScreenBottomRightAnchor is { } right)
            right.Position = right.Position with { X = RenderWidth / 2 };
    }

    void ShowLunchbox(int index)
    {
        m_GalleryItemIndex = index;
        if (
            GalleryItemManager.Instance.GetGalleryItem(index) is not { } item
            || LunchboxBuilder.LoadFullResLunchbox(FULL_RES_BUILD_PATH, item) is not { } box
        )
            return;
        box.EnableLatchButton(false, null);
        if (m_PolaroidLunchboxAnchor is { } frame)
        {
            var copy = Copy(box.Owner);
            (frame.LocalPosition, frame.LocalScale) = (
                LunchBoxAnchorPosition.GetValueOrDefault(item.ShapeID!, LunchBoxAnchorPosition["Lunchbox1"]),
                LunchBoxAnchorScale.GetValueOrDefault(item.ShapeID!, LunchBoxAnchorScale["Lunchbox1"])
            );
            Put(copy, frame);
            copy.SetLayer(Layers.ByName("GUI"), true);
            _frame = frame;
            _pictures = copy.Get<LunchboxShape>()?.QZLunchBoxTextures;
        }
        if (m_FullScreenLunchboxAnchor is { } whole)
            Put(box.Owner, whole);
        else
            Destroy(box.Owner);
    }

    /// <summary>Another one of the tray takes the photograph's place.</summary>
    void Exchange(GalleryItemData item)
    {
        if (item.ItemIndex == m_GalleryItemIndex || State != ViewStateId.Opened)
            return;
        foreach (var place in (Transform?[])[m_PolaroidLunchboxAnchor, m_FullScreenLunchboxAnchor])
        foreach (var old in place?.Owner.Children.ToArray() ?? [])
            DestroyNow(old);
        GalleryItemManager.Instance.CleanItemFullResolution(m_GalleryItemIndex);
        ShowLunchbox(item.ItemIndex);
        FitPictures(1);
    }

    // ---- a picture to keep ----

    void AskToSave() => new PermissionsAgeGateBuilder(SavePicture, null, PermissionMediaType.Photo).TryGetPermissions();

    void SavePicture()
    {
        if (TakePicture() is not { } picture)
            return;
        _saveButton!.ToggleButtonActive(false); // until the message has been read
        SharingController.AddToPhotoLibrary(picture, PictureNameKey);
        if (!ReferenceEquals(NativeImageManager.Instance.ImageToSave, picture))
            DestroyNow(picture);
    }

    public override void OnFocusGain()
    {
        base.OnFocusGain();
        _saveButton.Live?.ToggleButtonActive(true);
    }

    /// <summary>The photograph alone, without the buttons around it.</summary>
    Texture? TakePicture() =>
        _paper == null ? null : BakingPhotoManager.TakePictureOf(_paper, _paper.Transform.Position, s_pictureSize, PictureDensity);

    public override void StartOpeningSequence() => Grow(0, 1, OpenFully);

    void OpenFully()
    {
        SlideStrip(0);
        base.StartOpeningSequence();
    }

    public override void StartClosingSequence()
    {
        SlideStrip(-StripWidth);
        Grow(1, 0, base.StartClosingSequence);
    }

    void SlideStrip(float x)
    {
        if (_strip is { } strip)
            Tweens.MoveLocallyX(strip, x, GrowSeconds).Ease(Ease.OutQuad);
    }

    void Grow(float from, float to, Action done)
    {
        if (_photograph is not { } photograph)
        {
            done();
            return;
        }
        var place = PlaceOnShelf().WithZ(photograph.Position.Z);
        var middle = Vector3.Zero.WithZ(photograph.Position.Z);
        void Show(float share)
        {
            photograph.Position = Vector3.Lerp(place, middle, share);
            float size = Numbers.Lerp(SizeOnShelf, 1, share);
            photograph.LocalScale = new Vector3(size, size, 1);
            FitPictures(size);
        }
        Show(from);
        Tweens.Value(from, to, GrowSeconds, Show, this).Ease(to > from ? Ease.OutQuad : Ease.InQuad).Done(done);
    }

    Vector3 PlaceOnShelf() =>
        SceneObject.FindAll<GalleryDataSlotItem>().Find(slot => slot.GalleryItem?.ItemIndex == m_GalleryItemIndex)?.Transform.Position
        ?? default;

    /// <summary>What the child made is cut to the lid in the world's units, so it has to hear of every size.</summary>
    void FitPictures(float size)
    {
        if (_pictures == null || _frame is null)
            return;
        _maskSize ??= new SceneObject("MaskSize", Owner).Transform;
        _maskSize.LocalScale = _frame.LocalScale * size;
        _pictures.m_ScalingParent = _maskSize;
        _pictures.SetMaskSize();
    }

    static void Put(SceneObject box, Transform place)
    {
        box.MoveUnder(place.Owner, keepWorld: false);
        (box.Transform.LocalPosition, box.Transform.LocalScale, box.Transform.LocalRotation) = (
            Vector3.Zero,
            Vector3.One,
            Quaternion.Identity
        );
        if (box.Get<LunchboxShape>()?.QZLunchBoxTextures is not { } pictures)
            return;
        pictures.m_ScalingParent = place;
        pictures.SetMaskSize();
    }
}
