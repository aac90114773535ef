/*
 * Sizes, places and colours the drawer's parts. RememberSizes has to run before UpdateTrayScale,
 * which multiplies the remembered sizes and returns while they are unknown. A configuration update
 * sets the scale and then the label; later changes of the screen's aspect ratio set the scale
 * again. _inverseScale carries the result to the edge and the label, and KeepAtEdge works out the
 * hidden offset anew when the edge or the scale changes.
 */
using Corvel.Cameras;
using Corvel.Colors;
using Corvel.Hardware.Devices;
using Corvel.Hardware.Services;
using Corvel.UI;
using Corvel.UI.Components;
using Corvel.UI.Components.Text;

namespace Corvel.CorvelNetwork;

/// <summary>Where its parts stand, how large they are, and their colours.</summary>
public sealed partial class CrossPromoUI
{
    const string Tag = "CrossPromo";

    /// <summary>The drawer's height.</summary>
    const float HiddenPositionDifference = 160;
    const float DarkerShade = 0.5f;
    /// <summary>
    /// Added to the label's whole size, so half of it falls on either side.
    /// </summary>
    static readonly Vector2 s_labelMargin = new(25, 10);

    [Authored]
    Renderer? m_Background;

    [Authored]
    Renderer[] m_DarkenedBackgrounds = [];

    [Authored]
    LocalizedText? m_AdvertisementText;

    [Authored]
    Renderer? m_AdvertisementTextBackground;

    [Authored]
    Transform? m_Root;

    [Authored]
    Transform? m_TopScreenAnchor;

    [Authored]
    Transform? m_BottomScreenAnchor;

    [Authored]
    UIPanel? m_Panel;

    [Authored]
    UIPanel? m_TopPanel;

    [Authored]
    UIPanel? m_BottomPanel;

    [Authored]
    Transform? m_TouchBlocker;

    [Authored]
    Transform? m_ScrollLimitParent;

    [Authored]
    RepositionToResizeCam? m_TrayButtonParent;

    [Authored]
    RepositionToResizeCam? m_AdvertisementTextResize;

    [Authored]
    RepositionToResizeCam? m_HideButtonResize;

    [Authored]
    Transform? m_HideButtonAnchor;

    [Authored]
    Transform? m_HideOffscreenAnchor;

    [Authored]
    Transform? m_TopShowTrayButtonParent;

    [Authored]
    Transform? m_TopHideTrayButtonParent;

    [Authored]
    Transform? m_BottomShowTrayButtonParent;

    [Authored]
    Transform? m_BottomHideTrayButtonParent;

    [Authored]
    UIButton? m_TopShowTrayButton;

    [Authored]
    UIButton? m_TopHideTrayButton;

    [Authored]
    UIButton? m_BottomShowTrayButton;

    [Authored]
    UIButton? m_BottomHideTrayButton;

    [Authored]
    UIButton? m_HideButtonBottom;

    [Authored]
    UIButton? m_HideButtonTop;

    [Authored]
    Vector3 m_AdTextWithButtonPosition = new(-735, 65.95f, -2);

    /// <summary>
    /// Both positions are meant for the left side; UpdateAdvertisementText mirrors X for the right.
    /// </summary>
    [Authored]
    Vector3 m_AdTextNoButtonPosition = new(-823.5f, 65.95f, -2);

    /// <summary>
    /// X is overwritten when the screen reserves space; Y keeps its authored value.
    /// </summary>
    [Authored]
    Vector2 _AdTextSafeSpaceScale = Vector2.One;

    CrossPromoConfiguration? _configuration;
    /// <summary>
    /// Null until the first update, so that the text's anchor is set then whichever side is chosen.
    /// </summary>
    CrossPromoConfiguration.eAdTextPosition? _adTextPosition;
    eScreenPosition _screenPosition;
    Vector3 _topPanelSize;
    Vector3 _bottomPanelSize;
    Vector3 _scrollLimitSize;
    bool _areSizesKnown;
    /// <summary>
    /// One divided by the tray's scale. It starts at 1, so that the edge can be set before a scale
    /// is known.
    /// </summary>
    float _inverseScale = 1;

    UIPanel?[] Panels => [m_Panel, m_TopPanel, m_BottomPanel];
    RepositionToResizeCam?[] Placements => [m_TrayButtonParent, m_AdvertisementTextResize, m_HideButtonResize];

    /// <summary>
    /// Has to see the authored sizes: if it ran after a scaling, the scaled sizes would become the
    /// base and the next scaling would add to them. A missing part counts as size one.
    /// </summary>
    void RememberSizes()
    {
        _topPanelSize = m_TopPanel?.Transform.Parent?.LocalScale ?? Vector3.One;
        _bottomPanelSize = m_BottomPanel?.Transform.Parent?.LocalScale ?? Vector3.One;
        _scrollLimitSize = m_ScrollLimitParent?.LocalScale ?? Vector3.One;
        // Switched off, as the code here refreshes them itself through ForceRefresh.
        foreach (var placement in Placements)
            placement.Live?.Enabled = false;
        _areSizesKnown = true;
    }

    void Colour()
    {
        if (CUIStyle.Instance?.Style is not { } style)
        {
            Zizorada.LogWarning(
                Tag,
                "There currently is no Style set to choose material colours with for your tray. Is your CUIStyle scriptable asset missing a reference?"
            );
            return;
        }
        Color colour = style.PrimaryColor;
        m_Background?.OwnMaterial?.Color = colour;
        // Needs at least one darkened background with a material. The first one's material is then
        // shared with the others, so that a single colour serves them all.
        if (m_DarkenedBackgrounds is not [{ OwnMaterial: { } darker }, ..])
            return;
        darker.Color = colour.Darken(DarkerShade);
        foreach (var background in m_DarkenedBackgrounds)
            background.Live?.SharedMaterial = darker;
    }

    // ---- a document ----

    void OnConfigurationUpdated(CrossPromoConfiguration configuration)
    {
        // Set before the display is listened to, because OnAspectRatioChanged relies on it not
        // being null.
        _configuration = configuration;
        foreach (var panel in Panels)
            panel.Live?.AnimationDuration = configuration.TrayPopUpTime;
        ListenToDisplay(true);
        UpdateTrayScale(configuration);
        // Comes after the scale, since the label is laid out with _inverseScale.
        UpdateAdvertisementText(configuration);
    }

    void ListenToDisplay(bool listens)
    {
        if (CoreServices.Get<IHardwareService>()?.GetDevice<IDisplay>() is not { } display)
            return;
        // Removed first, so that a further configuration update does not subscribe twice.
        display.AspectRatioChanged -= OnAspectRatioChanged;
        if (listens)
            display.AspectRatioChanged += OnAspectRatioChanged;
    }

    void OnAspectRatioChanged(IDisplay display) => UpdateTrayScale(_configuration!);

    // ---- size ----

    /// <summary>On a wider screen everything in the drawer is larger, so that it stays as full.</summary>
    public void UpdateTrayScale(CrossPromoConfiguration configuration)
    {
        // A zero in either value would end in a division by zero below, so it leaves the sizes
        // alone.
        if (Drawer is null || !_areSizesKnown || configuration.TrayScaler == 0 || configuration.TrayTargetAspectRatio == 0)
            return;
        var camera = CameraManager.Present?.GUICamera;
        var (width, height) = camera is null ? (Window.Width, Window.Height) : (camera.PixelRect.Width, camera.PixelRect.Height);
        // The longer side over the shorter, so that portrait and landscape give the same value.
        float aspect = MathF.Max(width, height) / MathF.Min(width, height);
        // On a 2000 by 1000 screen with TrayScaler 1 and a target of 1.6, the aspect is 2, the
        // scale 1.25 and its inverse 0.8.
        float scale = configuration.TrayScaler * aspect / configuration.TrayTargetAspectRatio;
        _inverseScale = 1 / scale;
        // Starts from the remembered size, not the current one, so repeated calls do not add up.
        m_TopPanel.Live?.Transform.Parent?.LocalScale = _topPanelSize * scale;
        m_BottomPanel.Live?.Transform.Parent?.LocalScale = _bottomPanelSize * scale;
        m_ScrollLimitParent.Live?.LocalScale = _scrollLimitSize * _inverseScale;
        foreach (var placement in Placements)
        {
            placement.Live?.Scaler = new Vector2(_inverseScale, 1);
            placement.Live?.ForceRefresh();
        }
        KeepAtEdge();
        // Raised last, when the new sizes are in place; the controller answers by scaling the
        // padding and laying out its icons anew.
        TrayScaleChange?.Invoke(scale);
    }

    // ---- the edge ----

    public void SetToAnchor(eScreenPosition edge)
    {
        // A value outside the enum is ignored, and the drawer keeps its edge.
        if (!Enum.IsDefined(edge))
            return;
        _screenPosition = edge;
        if (edge == eScreenPosition.TOP)
            SetToTopAnchor();
        else
            SetToBottomAnchor();
    }

    /// <summary>
    /// The sign of the offset stands for the edge: positive is the top, negative the bottom.
    /// </summary>
    public void SetToTopAnchor() => Place(HiddenPositionDifference, m_TopScreenAnchor);

    public void SetToBottomAnchor() => Place(-HiddenPositionDifference, m_BottomScreenAnchor);

    void Place(float offset, Transform? anchor)
    {
        if (m_Panel is not { IsDestroyed: false } panel)
            return;
        panel.Initialize();
        panel.Transform.LocalPosition = default;
        panel.HiddenPositionDiff = new Vector3(0, offset, 0);
        // Puts the panel at its new hidden position at once, without an animation across the
        // screen.
        panel.HideImmediate(true);
        if (anchor != null)
            m_Root.Live?.MoveUnder(anchor, false);
        // The background is turned upside down for the top edge.
        m_Background.Live?.Transform.LocalEuler = new Vector3(0, 0, offset > 0 ? 180 : 0);
        KeepAtEdge();
    }

    /// <summary>A larger drawer needs more room, and a longer way out of the picture.</summary>
    void KeepAtEdge()
    {
        if (m_Panel is not { IsDestroyed: false } panel || m_Root == null)
            return;
        panel.Initialize();
        // Keeps the sign from Place and renews the length. At the bottom with an inverse of 0.8,
        // the way is -160 / 0.8 = -200, and the root moves to Y 100.
        float way = MathF.Sign(panel.HiddenPositionDiff.Y) * HiddenPositionDifference / _inverseScale;
        panel.HiddenPositionDiff = new Vector3(0, way, 0);
        m_Root.LocalPosition = m_Root.LocalPosition with { Y = -way / 2 };
        // A hidden panel still stands at the old offset and has to be moved; a visible one stays
        // where it is.
        if (panel.IsHidden)
            panel.HideImmediate(true);
    }

    // ---- the label ----

    public void UpdateAdvertisementText(CrossPromoConfiguration configuration)
    {
        if (m_AdvertisementText is not { IsDestroyed: false } label)
            return;
        var side = configuration.AdTextPosition;
        bool isLeft = side == CrossPromoConfiguration.eAdTextPosition.LEFT;
        var text = label.Get<SceneText>();
        if (side != _adTextPosition)
            text?.Anchor = isLeft ? TextAnchor.MiddleLeft : TextAnchor.MiddleRight;
        if (m_AdvertisementTextResize is { IsDestroyed: false } placement)
        {
            KeepClearOfReservedSpace(placement);
            // Room for the close button matters on the right side, and there just where the
            // location lets the tray close.
            bool hasButton = !isLeft && Drawer?.CurrentLocation is { AllowTrayToClose: true };
            var at = hasButton ? m_AdTextWithButtonPosition : m_AdTextNoButtonPosition;
            placement.Setup();
            // On the right, X -823.5 becomes 823.5, or 735 beside a button.
            placement.StartPosition = isLeft ? at : at with { X = -at.X };
            placement.ForceRefresh();
        }
        label.DefaultText = configuration.AdText;
        label.LocalizedKey = configuration.AdTextLocalizationKey;
        label.RefreshText();
        // Measured after RefreshText, so that the plate fits the new text and not the old one.
        if (m_AdvertisementTextBackground is { IsDestroyed: false } plate && text is not null)
            LayBehind(plate.Transform, text.Bounds);
        _adTextPosition = side;
    }

    void KeepClearOfReservedSpace(RepositionToResizeCam placement)
    {
        var reserved = CoreServices
            .Get<IUIService>()
            ?.GetScreenSpaceReservations()
            .OfType<SafeAreaScreenSpaceReservation>()
            .FirstOrDefault();
        // Without a reserved area the placement keeps the scaler it has.
        if (reserved is null)
            return;
        // With a limit of 1, an inverse of 0.8 and a reserved width of 100, X becomes 0.8 - 0.1 =
        // 0.7.
        _AdTextSafeSpaceScale.X = _scrollLimitSize.X * _inverseScale - reserved.Area.Width * 0.001f;
        placement.Scaler = _AdTextSafeSpaceScale;
        placement.ForceRefresh();
    }

    /// <summary>The plate is drawn one unit large.</summary>
    void LayBehind(Transform plate, Box text)
    {
        // Centred on the text while keeping its own depth. With an inverse of 0.8, a text 200 wide
        // gets a plate of (200 + 25) * 0.8 = 180.
        plate.Position = plate.Position with { X = text.Center.X, Y = text.Center.Y };
        plate.LocalScale = new Vector3(
            (text.Size.X + s_labelMargin.X) * _inverseScale,
            (text.Size.Y + s_labelMargin.Y) * _inverseScale,
            plate.LocalScale.Z
        );
    }
}
