using Timer = Corvel.Utilities.Timer;

namespace Corvel.QZB;

/// <summary>The child turns the dial from near, then watches from afar how the dish browns.</summary>
public class BakingConventionnalStepView<T> : RecipeStepView<T>
    where T : BakingConventionnalRecipeStep
{
    public enum eZoomView
    {
        ZOOM_OUT,
        ZOOM_IN,
        NONE,
    }

    const string ApplianceChosen = "APPLIANCE_CHOOSEN";
    const string DishTag = "BakingObject";
    const string CloseUpSuffix = "CloseUp";

    public SceneObject? m_ZoomInView;
    public SceneObject? m_ZoomOutView;
    public float m_BakeDurationFactor = 0.2f;
    Timer? m_BakingTimer;
    protected RecipeItem? m_Dessert;
    protected OvenConventionnal? m_SelectedOven;
    protected OvenConventionnalCloseUp? m_SelectedOvenCloseUp;
    eZoomView m_CurrentZoomView = eZoomView.NONE;
    IBakingItem? _baking;
    bool _hasCooled;

    protected BakingConventionnalSceneSetup? CustomSceneSetup => SceneSetup as BakingConventionnalSceneSetup;

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_ZoomInView = null;
        m_ZoomOutView = null;
        m_BakingTimer = null;
        m_Dessert = null;
        m_SelectedOven = null;
        m_SelectedOvenCloseUp = null;
        _baking = null;
    }

    protected override void LoadStep()
    {
        base.LoadStep();
        Init();
    }

    void Init()
    {
        m_Dessert = RecipeManager.Instance.GetRecipeItemFromCurrentStep(DishTag);
        _baking = m_Dessert as IBakingItem;
        m_Dessert.Live?.Owner.Active = false;
        DisplayView(eZoomView.ZOOM_OUT);
    }

    void DisplayView(eZoomView view)
    {
        if (view == m_CurrentZoomView)
            return;
        m_ZoomOutView.Live?.Active = view == eZoomView.ZOOM_OUT;
        m_ZoomInView.Live?.Active = view == eZoomView.ZOOM_IN;
        ResumePrompt();
        m_CurrentZoomView = view;
    }

    // ---- the oven ----

    protected override void InitAppliance(ApplianceTool? appliance)
    {
        if (appliance is OvenConventionnal oven)
        {
            m_SelectedOven = oven;
            SendEvent(ApplianceChosen, null);
            SetSelectedOven();
            SetSelectedOvenCloseUp();
            SetTimer();
            DisplayView(eZoomView.ZOOM_IN);
        }
        base.InitAppliance(appliance);
        if (m_SelectedOvenCloseUp == null)
            PassBy(); // no dial, nothing to set
    }

    protected virtual void SetSelectedOven()
    {
        m_SelectedOven!.RegisterObserver(this);
        if (m_ZoomOutView != null)
            m_SelectedOven.Owner.MoveUnder(m_ZoomOutView);
        if (CustomSceneSetup?.m_ToolAnchor is { } place)
            (m_SelectedOven.Transform.Position, m_SelectedOven.Transform.LocalScale) = (
                place.Transform.Position,
                place.Transform.LocalScale
            );
        SetDessert();
    }

    void SetDessert()
    {
        if (m_Dessert == null || m_SelectedOven?.BakeDessertAnchor is not { } grid)
            return;
        m_Dessert.Owner.Active = true;
        foreach (var part in m_Dessert.Owner.GetAllInChildren<BakingTouchableObject>(true))
            part.IsActive = false;
        m_Dessert.Owner.MoveUnder(grid.Owner);
        m_Dessert.Transform.PlaceLocally(default, Quaternion.Identity);
        if (_baking is not null)
            m_Dessert.Transform.LocalScale = _baking.ScaleInOven;
    }

    protected virtual void SetSelectedOvenCloseUp()
    {
        m_SelectedOvenCloseUp =
            RecipeAssetsLoader.LoadAssetItem<ApplianceTool>(m_SelectedOven!.m_ItemID + CloseUpSuffix) as OvenConventionnalCloseUp;
        if (m_SelectedOvenCloseUp == null)
            return;
        m_SelectedOvenCloseUp.RegisterObserver(this);
        if (m_ZoomInView != null)
            m_SelectedOvenCloseUp.Owner.MoveUnder(m_ZoomInView);
        m_SelectedOvenCloseUp.Init(m_RecipeStep!.BakeDuration);
    }

    protected virtual void SetTimer() =>
        m_BakingTimer = new Timer(m_BakeDurationFactor * m_RecipeStep!.BakeDuration * m_SelectedOven!.OvenBakeDurationFactor)
        {
            OnDone = OnBakingTimeOut,
        };

    // ---- baking ----

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (argument is BakingConventionnalTimerHandle.events.TIMER_SET && m_CurrentZoomView == eZoomView.ZOOM_IN)
            OnTimerSet();
        else if (argument is OvenConventionnal.eOvenConventionnalEvent.COOLDOWN_ENDED && !_hasCooled)
        {
            _hasCooled = true;
            OnOvenCooldownEnded();
        }
    }

    protected virtual void OnTimerSet()
    {
        DisplayView(eZoomView.ZOOM_OUT);
        m_SelectedOven.Live?.Init(m_RecipeStep!.BakeDuration);
        _baking?.Reset();
        m_BakingTimer?.Start();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (PauseManager.Instance.IsPaused || m_BakingTimer is not { } timer)
            return;
        timer.Update();
        m_SelectedOven.Live?.UpdateRatio(timer.Ratio);
        _baking?.OnBaking(timer.Ratio);
    }

    protected virtual void OnBakingTimeOut()
    {
        _baking?.OnBaked();
        m_SelectedOven.Live?.End();
    }

    protected virtual void OnOvenCooldownEnded() => OnStepFinish();

    /// <summary>The dish outlives the oven.</summary>
    public override void OnViewClosed()
    {
        base.OnViewClosed();
        m_Dessert.Live?.Owner.MoveUnder(RecipeManager.Instance.Owner);
    }
}

public class BakingConventionnalStepView : BakingConventionnalStepView<BakingConventionnalRecipeStep>;
