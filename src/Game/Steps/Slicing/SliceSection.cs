namespace Corvel.QZB;

/// <summary>One straight cut between two tips. Its mark shrinks as the knife comes along, and an arrow shows the way.</summary>
public class SliceSection : SubjectObserver
{
    public enum HorizontalSliceDirection
    {
        LeftToRight,
        RightToLeft,
    }

    public const string HORIZONTAL_CLIP_SHADER = "Corvel Studios/Generic Clip Width Color";
    public const string VERTICAL_CLIP_SHADER = "Corvel Studios/Generic Clip Height Color";
    public const string HINT_ARROW_PREFAB = "Prefabs/GameScene/Hints/HintArrow";
    public const float HINT_VELOCITY = 300;
    public const float CUT_DISPLACEMENT_TIME = 0.5f;
    public const float HINT_RESET_TIME = 1;
    protected const float NoLimit = 3.4028235e38f;
    protected static readonly int Min = Shaders.Property("_PositionMin");
    protected static readonly int Max = Shaders.Property("_PositionMax");
    protected static readonly int Bottom = Shaders.Property("_PositionBottom");
    protected static readonly int Top = Shaders.Property("_PositionTop");

    public Transform? m_StartTip;
    public Transform? m_EndTip;
    public Renderer? m_LineLayer;
    public Renderer? m_OverlayLayer;
    public Transform? m_DepthTransform;
    public SceneObject? m_SlicePiece;
    public float m_BladeWidth;
    public bool m_IsHorizontal;
    public bool m_MoveOnCut;
    public Vector3 m_CutDisplacement;

    /// <summary>What the knife lays bare. It has the same outline as the mark, which would lose its soft edge if both were drawn from the start.</summary>
    [Authored]
    CorvelSprite? _below;

    [Authored]
    float _hintVelocity = HINT_VELOCITY;

    [Authored]
    bool _useDiagonalRotation;

    [Authored]
    Vector3 _diagonalRotation;

    protected CuttingTool? m_CuttingTool;
    protected Transform? m_MinTip;
    protected Transform? m_MaxTip;
    protected HorizontalSliceDirection _horizontalSliceDirection = HorizontalSliceDirection.RightToLeft;
    bool m_IsEnabled;
    Vector3[] _way = [];
    SliceHintPath? m_HintPath;
    SliceArrow? m_HintArrow;

    public Transform? CurrentTip => m_StartTip;
    public Transform? EndTip => m_EndTip;
    public bool IsHorizontal => m_IsHorizontal;
    public bool IsEnabled
    {
        get => m_IsEnabled;
        set
        {
            m_IsEnabled = value;
            if (value)
            {
                IsBegun = false;
                StartHint(false);
                return;
            }
            m_CuttingTool.Live?.UnregisterObserver(this);
            m_CuttingTool = null;
        }
    }

    protected override void OnWake()
    {
        m_HintPath = GetInChildren<SliceHintPath>(true);
        SetClipTransform();
    }

    protected override void OnStart()
    {
        base.OnStart();
        Reset();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_CuttingTool.Live?.UnregisterObserver(this);
    }

    protected virtual void SetClipTransform()
    {
        if (m_StartTip == null || m_EndTip == null)
            return;
        Vector3 start = m_StartTip.Position;
        Vector3 end = m_EndTip.Position;
        bool startIsLess = m_IsHorizontal ? start.X < end.X : start.Y < end.Y;
        (m_MinTip, m_MaxTip) = startIsLess ? (m_StartTip, m_EndTip) : (m_EndTip, m_StartTip);
        if (
            m_LineLayer?.OwnMaterial is { } line
            && Shaders.ByName(m_IsHorizontal ? HORIZONTAL_CLIP_SHADER : VERTICAL_CLIP_SHADER) is { } shader
        )
            line.Shader = shader;
        if (m_IsHorizontal && startIsLess)
            _horizontalSliceDirection = HorizontalSliceDirection.LeftToRight;
    }

    // ---- the mark of what is still to be cut ----

    /// <summary>To the right or upwards: what is still to be cut lies beyond the knife.</summary>
    protected bool IsCutForwards => m_MinTip == m_StartTip;

    protected float Along(Vector3 at) => m_IsHorizontal ? at.X : at.Y;

    protected static void SetLower(Renderer? layer, float value)
    {
        if (layer?.OwnMaterial is not { } material)
            return;
        if (material.Has(Min))
            material.SetFloat(Min, value);
        else if (material.Has(Bottom))
            material.SetFloat(Bottom, value);
    }

    protected static void SetUpper(Renderer? layer, float value)
    {
        if (layer?.OwnMaterial is not { } material)
            return;
        if (material.Has(Max))
            material.SetFloat(Max, value);
        else if (material.Has(Top))
            material.SetFloat(Top, value);
    }

    /// <summary>Before the cut all of the mark is seen, also while the food still falls onto the board.</summary>
    public virtual void Reset()
    {
        SetLower(m_OverlayLayer, -NoLimit);
        SetUpper(m_OverlayLayer, NoLimit);
        ShowBelow(false);
    }

    void ShowBelow(bool visible) => _below?.MeshRenderer?.Enabled = visible;

    public virtual void Init(CuttingTool? cuttingTool)
    {
        m_CuttingTool.Live?.UnregisterObserver(this);
        m_CuttingTool = cuttingTool;
        if (cuttingTool == null)
            return;
        cuttingTool.m_TouchableObject.Live?.IsActive = true;
        if (m_BladeWidth <= 0)
            m_BladeWidth = cuttingTool.BladeWidth;
        cuttingTool.RegisterObserver(this);
    }

    public virtual void UpdateClipping()
    {
        if (m_CuttingTool == null || m_MinTip == null || m_MaxTip == null)
            return;
        ShowBelow(true);
        float knife = Along(m_CuttingTool.Transform.Position);
        float width = m_BladeWidth;
        SetLower(m_OverlayLayer, IsCutForwards ? knife + width : Along(m_MinTip.Position) - width);
        SetUpper(m_OverlayLayer, IsCutForwards ? Along(m_MaxTip.Position) + width : knife - width);
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (!ReferenceEquals(subject, m_CuttingTool) || argument is not CuttingTool.eCuttingEvents what)
            return;
        if (what == CuttingTool.eCuttingEvents.ToolTouchBegan)
            IsBegun = true;
        else if (what == CuttingTool.eCuttingEvents.ToolMoved)
            OnToolMoved();
        else if (what == CuttingTool.eCuttingEvents.TargetReached)
            OnSliceSectionFinished();
    }

    protected virtual void OnToolMoved() => UpdateClipping();

    protected virtual void OnSliceSectionFinished()
    {
        AutoCompleteSliceSection();
        m_CuttingTool?.EnableAppliance(false);
        if (m_MoveOnCut)
            MoveCutSection();
        if (m_CuttingTool is { IsDestroyed: false } knife)
            TouchManager.Instance.CancelTouches(knife.Owner);
        NotifyObservers(null);
    }

    protected virtual void AutoCompleteSliceSection()
    {
        ShowBelow(true);
        SetUpper(m_OverlayLayer, -NoLimit);
    }

    protected virtual void MoveCutSection()
    {
        if (m_SlicePiece == null)
            return;
        var piece = m_SlicePiece.Transform;
        Tweens.MoveWithin(piece, piece.Position + m_CutDisplacement, CUT_DISPLACEMENT_TIME).Ease(Ease.InOutQuad); // along with its food
    }

    // ---- the arrow ----

    /// <summary>A finger has been on the knife.</summary>
    public bool IsBegun { get; private set; }

    /// <summary>Whether a cut would begin, or go on.</summary>
    public bool IsKnifeAwaited =>
        m_IsEnabled && m_CuttingTool is { IsDestroyed: false, IsCutting: false, m_TouchableObject: { IsActive: true } };

    public virtual void StartHint(bool force)
    {
        if (m_HintArrow == null)
        {
            if (Assets.ByPath<SceneObject>(HINT_ARROW_PREFAB) is not { } template)
            {
                Log.Error($"Hint arrow prefab ({HINT_ARROW_PREFAB}) is null.", Owner);
                return;
            }
            var arrow = Copy(template);
            arrow.MoveUnder(Owner);
            m_HintArrow = arrow.Get<SliceArrow>();
        }
        if (m_HintPath != null && m_HintPath.Transform.ChildCount > 0)
            m_HintArrow?.Lead(this);
    }

    /// <summary>Answers how many seconds the arrow needs.</summary>
    public float FindWay(Transform arrow)
    {
        var path = m_HintPath!.Transform;
        if (_way.Length != path.ChildCount)
            _way = new Vector3[path.ChildCount];
        for (int i = 0; i < _way.Length; i++)
            _way[i] = path.Child(i).Position;
        arrow.Position = _way[0];
        bool mirrored = m_IsHorizontal && _horizontalSliceDirection == HorizontalSliceDirection.RightToLeft;
        arrow.LocalScale = arrow.LocalScale with { Z = MathF.Abs(arrow.LocalScale.Z) * (mirrored ? -1 : 1) };
        RotateHintArrow();
        ShowLine(true);
        SetUpper(m_LineLayer, NoLimit);
        SetLower(m_LineLayer, -NoLimit);
        return WayLength / _hintVelocity;
    }

    float WayLength
    {
        get
        {
            float length = 0;
            for (int i = 1; i < _way.Length; i++)
                length += (_way[i] - _way[i - 1]).Length;
            return length;
        }
    }

    /// <summary>The line ends at the arrow.</summary>
    public void ShowWay(Transform arrow, float share)
    {
        float left = share * WayLength;
        int i = 1;
        for (; i < _way.Length - 1 && left > (_way[i] - _way[i - 1]).Length; i++)
            left -= (_way[i] - _way[i - 1]).Length;
        float part = (_way[i] - _way[i - 1]).Length;
        arrow.Position = Vector3.Lerp(_way[i - 1], _way[i], part > 0 ? Numbers.Clamp01(left / part) : 1);
        float at = Along(arrow.Position);
        if (m_IsHorizontal && _horizontalSliceDirection == HorizontalSliceDirection.LeftToRight)
            SetLower(m_LineLayer, at);
        else
            SetUpper(m_LineLayer, at);
    }

    protected virtual void RotateHintArrow()
    {
        if (m_HintArrow == null || m_EndTip == null)
            return;
        var arrow = m_HintArrow.Transform;
        bool toTheLeft = m_EndTip.Position.X < arrow.Position.X;
        if (_useDiagonalRotation)
            arrow.LocalEuler = toTheLeft ? -_diagonalRotation : _diagonalRotation;
        else if (m_IsHorizontal)
            arrow.LocalEuler = arrow.LocalEuler with { X = toTheLeft ? 90 : 270 };
    }

    public void ShowLine(bool visible) => m_LineLayer.Live?.Enabled = visible;
}
