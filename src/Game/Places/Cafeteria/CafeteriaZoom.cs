/*
 * Moves and resizes the camera over time to the target whose id the cafeteria context holds in
 * Zoom. PerformZoom finds the target, records where the camera starts and starts the timer;
 * UpdateState advances the timer, whose updates call UpdateSize and whose end finishes the phase.
 * OnEnd then sets the exact final view and clears Zoom, so the context must be given an id before
 * the state begins again. The static methods move the camera at once, without a timer.
 */
using Corvel.Animations.Interpolation;
using Timer = Corvel.Utilities.Timer;

namespace Corvel.QZB;

/// <summary>Takes the camera to a named place of the room.</summary>
public class CafeteriaZoom : CafeteriaState
{
    public enum eZoomBlurState
    {
        NONE,
        IN,
        OUT,
    }

    [Authored]
    public struct ZoomTargetsStruct()
    {
        public string m_ZoomId = "";
        public float m_Size;
        public Transform? m_TargetLocation;
        public float m_TimeToZoom;
        public string m_NextState = "";
        public InterpolationEaseInOutType m_ZoomType;
        public SoundClip? m_AudioPlayed;
        public eZoomBlurState m_BlurType;
        public Renderer? m_Renderer;
        public readonly float Size => m_Size;
    }

    const float DEFAULT_SIZE = 384;
    const float CameraDepth = -500;
    const string ToTheCard = CafeteriaRecipeCardSelectionState.Done;

    public List<ZoomTargetsStruct> m_ZoomTargets = [];
    readonly Timer m_ZoomTimer = new(0);
    ZoomTargetsStruct? m_CurrentZoom;
    float m_DifferenceInSize;
    float m_InitialSize;
    Vector3 m_InitialZoomPosition;
    Vector3 _target;
    Material? _blurred;

    static Camera? Camera => CameraManager.Instance.MainCamera.Live;

    protected override void OnWake()
    {
        base.OnWake();
        m_ZoomTimer.OnUpdate += UpdateSize;
        m_ZoomTimer.OnDone += StartEndPhase;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_ZoomTimer.OnUpdate -= UpdateSize;
        m_ZoomTimer.OnDone -= StartEndPhase;
    }

    public static void ShowWholeRoom() => ForceCameraTo(DEFAULT_SIZE, default);

    /// <summary>
    /// The camera depth is fixed at -500, so the Z of the given location has no effect.
    /// </summary>
    public static void ForceCameraTo(float size, Vector3 location)
    {
        if (Camera is { } camera)
            (camera.OrthographicSize, camera.Transform.Position) = (size, new Vector3(location.X, location.Y, CameraDepth));
    }

    public override void OnBegin()
    {
        Init();
        base.OnBegin();
        PerformZoom();
    }

    /// <summary>
    /// Leaves m_CurrentZoom null when no id matches; with duplicate ids the first in the list wins.
    /// </summary>
    void FindZoomId()
    {
        m_CurrentZoom = null;
        foreach (var target in m_ZoomTargets)
            if (target.m_ZoomId == m_CafeteriaContext!.Zoom)
            {
                m_CurrentZoom = target;
                return;
            }
    }

    void PerformZoom()
    {
        FindZoomId();
        if (m_CurrentZoom is not { } zoom || Camera is not { } camera)
        {
            Log.Error("Zoom id was not set comming from scene " + m_CafeteriaContext!.FromStateId);
            StartEndPhase(); // on to the cards
            return;
        }
        // The selected card's own position wins for the id that leads to a card, provided the card
        // still exists. Otherwise the authored location counts, and without one the camera goes to
        // the origin.
        _target =
            zoom.m_ZoomId == ToTheCard && m_CafeteriaContext!.SelectedCard is { IsDestroyed: false } card ? card.Transform.Position
            : zoom.m_TargetLocation == null ? default
            : zoom.m_TargetLocation.Position;
        // With NONE the material stays null, and UpdateSize skips the fade.
        _blurred = zoom.m_BlurType == eZoomBlurState.NONE ? null : zoom.m_Renderer?.OwnMaterial;
        AudioManager.Instance?.PlaySFX(zoom.m_AudioPlayed);
        (m_InitialSize, m_DifferenceInSize, m_InitialZoomPosition) = (
            camera.OrthographicSize,
            camera.OrthographicSize - zoom.m_Size,
            camera.Transform.Position
        );
        // Started last, because UpdateSize works from the start values and the target set above.
        m_ZoomTimer.Start(zoom.m_TimeToZoom);
    }

    public override void UpdateState()
    {
        if (!IsDone)
            m_ZoomTimer.Update();
    }

    /// <summary>
    /// Blends from the start size to the target size. From 384 to 200 the difference is 184, so a
    /// ratio of 0.25 gives 0.75 * 184 + 200 = 338. From 200 to 384 it is -184, and the same ratio
    /// gives 0.25 * 184 + 200 = 246.
    /// </summary>
    public float CalculateSize(float ratio) =>
        m_DifferenceInSize > 0 ? (1 - ratio) * m_DifferenceInSize + m_CurrentZoom!.Value.m_Size
        : m_DifferenceInSize < 0 ? ratio * -m_DifferenceInSize + m_InitialSize
        : DEFAULT_SIZE;

    void UpdateSize()
    {
        if (m_CurrentZoom is not { } zoom || Camera is not { } camera)
            return;
        float ratio = InterpolationAnimation.GetInterpolationRatio(0, 1, m_ZoomTimer.Ratio, zoom.m_ZoomType);
        // The position uses the clamped ratio and cannot pass the target, while size and alpha
        // take the ratio as the easing gives it.
        float along = Numbers.Clamp01(ratio);
        camera.OrthographicSize = CalculateSize(ratio);
        // The target borrows the starting Z, so the camera moves in X and Y alone.
        camera.Transform.Position =
            m_InitialZoomPosition + (new Vector3(_target.X, _target.Y, m_InitialZoomPosition.Z) - m_InitialZoomPosition) * along;
        // IN raises the alpha with the ratio, OUT lowers it: at 0.25 they give 0.25 and 0.75.
        if (_blurred is not null)
            _blurred.Color = _blurred.Color.WithAlpha(zoom.m_BlurType == eZoomBlurState.IN ? ratio : 1 - ratio);
    }

    public override void OnEnd()
    {
        base.OnEnd();
        if (m_CurrentZoom is { } zoom)
            ForceCameraTo(zoom.m_Size, _target);
        m_CafeteriaContext!.Zoom = "";
    }

    /// <summary>
    /// Reads the target found at the start, not the context's Zoom, so clearing that in OnEnd does
    /// not change the way on.
    /// </summary>
    public override string GetNextStateId() => m_CurrentZoom?.m_NextState ?? eCafeteriaStateId.RECIPECARDSELECTION_STATE;
}
