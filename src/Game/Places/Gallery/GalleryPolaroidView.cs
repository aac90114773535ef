namespace Corvel.QZB
{
    /// <summary>One kept lunchbox, large on a photograph.</summary>
    public class GalleryPolaroidView : View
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
        int m_GalleryItemIndex = -1;

        public static float RenderWidth => Window.Width;
        public static float RenderHeight => Window.Height;

        public override void OnViewLoaded(Dictionary<string, object?>? parameters)
        {
            base.OnViewLoaded(parameters);
            if (parameters?.GetValueOrDefault(GameConstants.GALLERY_TEXTURE_INDEX) is not int index)
                return;
            m_GalleryItemIndex = index;
            if (
                GalleryItemManager.Instance.GetGalleryItem(index) is { } item
                && LunchboxBuilder.LoadFullResLunchbox(FULL_RES_BUILD_PATH, item) is { } box
            )
            {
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
                }
                if (m_FullScreenLunchboxAnchor is { } whole)
                    Put(box.Owner, whole);
                else
                    Destroy(box.Owner);
            }
            if (m_OffScreenBottomLeftAnchor is { } left)
                left.Position = left.Position with { X = -RenderWidth / 2 };
            if (m_OffScreenBottomRightAnchor is { } right)
                right.Position = right.Position with { X = RenderWidth / 2 };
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

        protected override void OnDestroyed()
        {
            base.OnDestroyed();
            if (m_GalleryItemIndex >= 0 && !GalleryItemManager.IsInstanceNull)
                GalleryItemManager.Instance.CleanItemFullResolution(m_GalleryItemIndex);
        }
    }
}
