namespace Corvel.QZB.Steps.Grease;

/// <summary>Butters a mould. It is used up while the mould gets covered, and returns to its place when it is let go.</summary>
public class GreaseTool : RevealingTool
{
    const float FallHeight = 460;
    const float FallTime = 0.25f;
    const float HomeTime = 0.2f;
    const float ExitSpeed = 3000;
    const float DepthOffset = -0.1f;
    const float TouchMovedNormalSFXThreshold = 2;
    const float IntervalBetweenRefresh = 0.5f;
    const string NormalSFXTag = "GreaseToolMovedNormal";

    [Authored]
    SoundClip? _toolTouchBeganSFX;

    [Authored]
    SoundClip? _toolTouchMovedNormalSFX;

    [Authored]
    float _minLocalScale = 0.6f;

    [Authored]
    bool _enableShrinkOnUse = true;

    bool _toolMoving;
    Vector2 _lastTouchPosition;
    float _timer;
    Vector3 _originalToolScale = Vector3.One;
    Vector3 _originalToolPosition;

    /// <summary>It goes back into its pot and then where that goes.</summary>
    public bool IsExiting { get; private set; }

    protected override void OnStart()
    {
        base.OnStart();
        if (m_ToolVisual != null)
            _originalToolScale = m_ToolVisual.LocalScale;
    }

    /// <summary>Falls into its pot.</summary>
    public override void ComeTo(Vector3 place)
    {
        _originalToolPosition = place;
        void Show(float height) => Transform.Position = place + new Vector3(0, height);
        Show(FallHeight);
        WayHome = Tweens.Value(FallHeight, 0, FallTime, Show, this).Ease(Ease.InQuad);
    }

    public void LeaveWith(SceneObject pot)
    {
        LetGoOfFinger();
        Owner.MoveUnder(pot);
        IsExiting = true;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        _toolTouchBeganSFX = null;
        _toolTouchMovedNormalSFX = null;
    }

    public override bool OnTouchBegan(TouchEvent evt)
    {
        if (IsExiting)
            return false;
        Transform.Position += new Vector3(0, 0, DepthOffset);
        AudioManager.Instance?.PlaySFX(_toolTouchBeganSFX);
        _lastTouchPosition = Transform.Position;
        _timer = Time.Now - IntervalBetweenRefresh;
        SetHeld(true);
        return base.OnTouchBegan(evt);
    }

    public override void OnTouchMoved(TouchEvent evt)
    {
        if (IsExiting)
            return;
        base.OnTouchMoved(evt);
        if (Canvas.Length > 0 && m_ToolVisual != null && _enableShrinkOnUse)
            Shrink();
        _toolMoving = true;
    }

    public override void OnTouchEnded(TouchEvent evt)
    {
        base.OnTouchEnded(evt);
        _toolMoving = false;
        this.StopLoop(NormalSFXTag);
        if (!IsExiting)
            GoHome();
        SetHeld(false);
    }

    void GoHome()
    {
        LetGoOfFinger();
        var from = Transform.Position;
        void Show(Vector3 place) => Transform.Position = place;
        WayHome = Tweens.Value(from, _originalToolPosition, HomeTime, Show, this).Ease(Ease.InOutQuad);
    }

    void SetHeld(bool isHeld)
    {
        foreach (var canvas in Canvas)
            if (canvas is CustomRevealingCanvas { IsDestroyed: false } custom)
                custom.IsToolHeld = isHeld;
    }

    void Shrink()
    {
        float covered = 0;
        foreach (var canvas in Canvas)
            if (canvas.Evaluation is { CompleteRatio: > 0 } coverage)
                covered += coverage.Percentage / Canvas.Length / coverage.CompleteRatio;
        float size = 1 + Numbers.Clamp01(covered) * (_minLocalScale - 1);
        m_ToolVisual!.LocalScale = new Vector3(_originalToolScale.X * size, _originalToolScale.Y * size, _originalToolScale.Z);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (IsExiting)
        {
            Transform.LocalPosition = Vector3.MoveTowards(Transform.LocalPosition, default, ExitSpeed * Time.Delta);
            return;
        }
        if (!_toolMoving || PauseManager.Instance.IsPaused)
            return;
        Vector2 now = Transform.Position;
        if (Time.Now >= _timer + IntervalBetweenRefresh)
        {
            float moved = Vector2.Distance(_lastTouchPosition, now);
            if (moved < TouchMovedNormalSFXThreshold)
                this.StopLoop(NormalSFXTag);
            else if (moved > TouchMovedNormalSFXThreshold)
                this.StartLoop(NormalSFXTag, _toolTouchMovedNormalSFX);
            _timer = Time.Now;
        }
        _lastTouchPosition = now;
    }
}
