using Corvel.Advertising.Helpers;

namespace Corvel.QZB;

/// <summary>The child heats the dish as long as the needle stays out of the red. Burnt, a flash brings a new one.</summary>
public class BakeStepView<T> : RecipeStepView<T> where T : BakeRecipeStep
{
    public const string OVEN_HEATING = "OVEN_HEATING", OVEN_TAP = "OVEN_TAP", OVEN_SUCCESS = "OVEN_SUCCESS", OVEN_FAIL = "OVEN_FAIL", DessertTag = "TargetItem", DraggingZone = "DraggingZone";
    const float TimeBeforeReset = 1, Fitting = 0.9f;

    protected Oven? m_SelectedAppliance;
    public BakingFlash? m_FlashAnimation;
    protected RecipeItem? m_Dessert;
    protected float m_ResetTimer;
    protected bool m_FailEventSent;
    SceneObject? _cachedDessertParent;
    bool _isSuccessTold, _isFailTold;

    public Oven? SelectedOven => m_SelectedAppliance;

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (m_SelectedAppliance != null) m_SelectedAppliance!.UnregisterObserver(this);
        (m_Dessert, m_SelectedAppliance) = (null, null);
    }

    protected override void InitAppliance(ApplianceTool? appliance)
    {
        if (appliance is Oven oven)
        {
            if (m_Dessert != null) m_Dessert!.Owner.MoveUnder(Owner);
            if (m_SelectedAppliance != null && !ReferenceEquals(m_SelectedAppliance, oven))
            {
                m_SelectedAppliance!.UnregisterObserver(this);
                Destroy(m_SelectedAppliance.Owner);
            }
            m_SelectedAppliance = oven;
            oven.RegisterObserver(this);
            oven.Owner.MoveUnder(Owner);
            if (m_Dessert == null) LoadDessert();
            else oven.Anchor(m_Dessert!.Transform);
            BeginTry();
            SendEvent(OVEN_HEATING, null);
            InitializeApplianceToolSelectionButton(appliance);
        }
        base.InitAppliance(appliance);
        OnItemDisplayStarted();
    }
    protected override void ReplaceAppliance(ApplianceTool? appliance)
    {
        base.ReplaceAppliance(appliance);
        InitAppliance(appliance);
    }

    void BeginTry()
    {
        _isSuccessTold = _isFailTold = m_FailEventSent = false;
        m_SelectedAppliance!.Init(m_Dessert);
    }

    protected virtual void LoadDessert()
    {
        m_Dessert = RecipeManager.Instance.GetRecipeItem(m_RecipeStep!.RetrieveComponentIDByTag(DessertTag));
        if (m_Dessert == null) return;
        foreach (var handle in m_Dessert!.GetAllInChildren<BakingTouchableObject>(true)) handle.IsActive = false;
        _cachedDessertParent = m_Dessert.Owner.Parent;
        m_SelectedAppliance!.Anchor(m_Dessert.Transform);
        RescaleDessert();
        RegisterRecipeItem(m_Dessert, m_Dessert.Transform.Position, m_Dessert.Transform.LocalScale, true, false);
    }

    protected virtual void RescaleDessert() => Fit(m_Dessert!, m_SelectedAppliance!.DessertSpace);

    /// <summary>Too big a dish shrinks until it stands in its place.</summary>
    protected static void Fit(RecipeItem dessert, Collider? space)
    {
        if (space == null || dessert.Owner.Child(DraggingZone)?.Get<Collider>() is not { } zone) return;
        var (room, size) = (space!.Bounds, zone.Bounds);
        float across = size.Size.X > Fitting * room.Size.X ? Fitting * room.Size.X / size.Size.X : 1, up = size.Size.Y > Fitting * room.Size.Y ? Fitting * room.Size.Y / size.Size.Y : 1, ratio = MathF.Min(across, up);
        if (ratio >= 1) return;
        dessert.Transform.LocalScale *= ratio;
        dessert.Transform.LocalPosition -= new Vector3(0, zone.Bounds.Min.Y - room.Min.Y);
    }

    // ---- a try ----

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (argument is null || !ReferenceEquals(subject, m_SelectedAppliance)) return;
        if (argument is bool isDone)
        {
            if (isDone) OnSuccess();
            else OnFail();
        }
        else if (argument is PushButtonApplianceTool.ActionEvent.Tap) SendEvent(OVEN_TAP, m_SelectedAppliance);
        else if (argument is PushButtonApplianceTool.State.Success or PushButtonApplianceTool.State.Finished) Tell(ref _isSuccessTold, OVEN_SUCCESS);
        else if (argument is PushButtonApplianceTool.State.Fail or PushButtonApplianceTool.State.WaitingForReset) Tell(ref _isFailTold, OVEN_FAIL);
    }

    /// <summary>A quick oven may be past the state before it tells of it, so two count for each end.</summary>
    void Tell(ref bool isTold, string what)
    {
        if (isTold) return;
        isTold = true;
        HideApplianceSelectionButton();
        SendEvent(what, null);
    }

    protected virtual void OnSuccess() => OnNextStep();
    protected virtual void OnFail()
    {
        if (m_FailEventSent) return;
        (m_FailEventSent, m_ResetTimer) = (true, TimeBeforeReset);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (m_ResetTimer <= 0 || PauseManager.Instance.IsPaused || (m_ResetTimer -= Time.Delta) > 0) return;
        StartReset();
    }
    protected virtual void StartReset()
    {
        if (m_FlashAnimation != null) m_FlashAnimation!.Play(Reset, null);
        else Reset();
    }

    protected override void Reset()
    {
        base.Reset();
        if (m_SelectedAppliance != null)
        {
            m_SelectedAppliance!.Reset();
            BeginTry();
        }
        ShowApplianceSelectionButton();
        m_FailEventSent = false;
    }

    protected override void OnHideCompleted()
    {
        base.OnHideCompleted();
        if (m_Dessert != null)
        {
            m_Dessert!.Owner.MoveUnder(_cachedDessertParent, keepWorld: false);
            m_Dessert.Transform.LocalPosition = default;
            m_Dessert.Owner.Active = false;
        }
        if (m_SelectedAppliance != null) m_SelectedAppliance!.Owner.Active = false;
    }
}

public class BakeStepView : BakeStepView<BakeRecipeStep>;

/// <summary>An advertisement may be fetched while the next step loads.</summary>
public class CustomBakeStepView : BakeStepView
{
    public override void OnViewClosed()
    {
        if (FlowManager.Instance.LastUsedActionKey != GameConstants.GO_TO_MAIN_MENU_ACTION) AdvertisementHelper.PreloadAdvertisement("Activity");
        base.OnViewClosed();
    }
}
