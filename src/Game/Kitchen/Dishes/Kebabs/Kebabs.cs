namespace Corvel.QZB;

/// <summary>Two sticks on a plate: threaded, iced, sprinkled, frozen, and at last a candy on every tip.</summary>
public class Kebabs : Dessert, IRemembersState, IFreezable
{
    public enum eState
    {
        STICKS,
        THREADING,
        YOGHURT,
        SPRINKLES,
        FREEZING,
        CANDIES,
        COMPLETE,
    }

    public static readonly Vector3 SKEWERS_POSITION = new(0, 55, -1);

    public SceneObject? m_BottomSkewer;
    public SceneObject? m_TopSkewer;
    public SceneObject? m_PlateAnchor;
    public SceneObject? m_Skewers;
    List<KebabThreadableObject> m_Threadables = [];
    eState m_CurrentState;
    Vector3 _skewersHome;

    public eState CurrentState => m_CurrentState;

    /// <summary>Only the plate: on the sticks something may be sliding to its place.</summary>
    public override Transform GivesWay => m_PlateAnchor is { IsDestroyed: false, Active: true } plate ? plate.Transform : Transform;

    protected override void OnWake()
    {
        base.OnWake();
        if (m_Skewers != null)
            _skewersHome = m_Skewers.Transform.LocalPosition;
        Reset();
    }

    public override void Reset()
    {
        base.Reset();
        m_CurrentState = eState.STICKS;
        SetAssemblablesActive(Owner, false);
    }

    // ---- from state to state ----

    public override void UpdateState(int stateIndex)
    {
        if (!HasState(stateIndex, (int)eState.COMPLETE))
            return;
        base.UpdateState(stateIndex);
        if (m_CurrentState == eState.COMPLETE)
            return;
        if (m_CurrentState == eState.THREADING)
            OnThreadingFinished();
        else if (m_CurrentState == eState.YOGHURT)
            OnYoghurtFinished();
        else if (m_CurrentState == eState.FREEZING)
            OnFreezingFinished();
        SetState(m_CurrentState + 1);
    }

    public void SetState(eState state)
    {
        m_CurrentState = state;
        if (state == eState.YOGHURT)
            OnYoghurtStarted();
        else if (state == eState.SPRINKLES)
            OnSprinklesStarted();
        else if (state == eState.FREEZING)
            OnFreezingStarted();
        else if (state == eState.CANDIES)
            OnCandiesStarted();
        else if (state == eState.COMPLETE)
            OnRecipeComplete();
    }

    /// <summary>A child who goes back finds the sticks as full, as sweet and as cold as the step found them.</summary>
    public object State
    {
        get => m_CurrentState;
        set
        {
            var state = (eState)value;
            if (state <= eState.THREADING)
                foreach (var lace in GetAllInChildren<Corvel.Gameplay.Beading.ThreadingLace>(true))
                    lace.Clear();
            foreach (var piece in GetAllInChildren<KebabThreadableObject>(true))
                piece.ReturnTo(state >= eState.YOGHURT, state >= eState.SPRINKLES, state > eState.FREEZING);
            OnFreezingFinished();
            m_Skewers.Live?.Transform.LocalPosition = _skewersHome;
            SetAssemblablesActive(Owner, false);
            SetState(state);
        }
    }

    void OnThreadingFinished()
    {
        m_Threadables = GetAllInChildren<KebabThreadableObject>();
        foreach (var piece in m_Threadables)
            piece.OnThreadingFinished();
    }

    void OnYoghurtStarted() => ScaleCanvasColliders();

    void OnYoghurtFinished()
    {
        foreach (var piece in m_Threadables)
            piece.Live?.OnIcingFinished();
    }

    void OnSprinklesStarted() => ScaleCanvasColliders();

    void OnFreezingStarted()
    {
        if (m_PlateAnchor is { IsDestroyed: false, Active: true } plate)
            Moves.StayOnTable(plate);
    }

    void OnFreezingFinished()
    {
        if (m_PlateAnchor == null)
            return;
        Tweens.Kill(m_PlateAnchor.Transform, true); // it may still be on its way
        if (!m_PlateAnchor.Active)
            Moves.ComeWithTable(m_PlateAnchor);
    }

    void OnCandiesStarted() => SetAssemblablesActive(Owner, true);

    void OnRecipeComplete() => m_Skewers.Live?.Transform.LocalPosition = SKEWERS_POSITION;

    public void OnFreezing(float ratio)
    {
        foreach (var piece in m_Threadables)
            piece.Live?.OnFreezing(ratio);
    }

    // ---- painting ----

    /// <summary>The child may paint from anywhere on the screen.</summary>
    public void ScaleCanvasColliders()
    {
        ScaleCanvasColliders(m_BottomSkewer);
        ScaleCanvasColliders(m_TopSkewer);
    }

    public void ScaleCanvasColliders(SceneObject? skewer)
    {
        if (skewer == null || CameraManager.Instance.MainCamera is not { } camera)
            return;
        var size = new Vector3(2 * camera.OrthographicSize * camera.Aspect, 2 * camera.OrthographicSize);
        foreach (var canvas in skewer.GetAllInChildren<RevealingCanvas>())
            ScaleCanvasCollider(canvas, size);
        foreach (var canvas in skewer.GetAllInChildren<SprinklesCanvas>())
            ScaleCanvasCollider(canvas, size);
    }

    public static void ScaleCanvasCollider(Component canvas, Vector3 size)
    {
        if (canvas.Get<BoxShape>() is not { } box)
            return;
        var scale = canvas.Transform.WorldScale;
        (box.Size, box.Center) = (new Vector3(size.X / scale.X, size.Y / scale.Y), canvas.Transform.ToLocal(default));
    }

    // ---- candies ----

    public static void SetAssemblablesActive(SceneObject? root, bool enabled)
    {
        if (root == null)
            return;
        foreach (var part in root.GetAllInChildren<AssembleController>(true))
        {
            part.Enabled = enabled;
            part.Get<BoxShape>()?.Enabled = enabled;
            part.m_TouchableObject.Live?.IsActive = enabled;
        }
    }
}
