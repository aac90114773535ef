using Timer = Corvel.Utilities.Timer;

namespace Corvel.QZB;

/// <summary>The child draws each cut of the dish in turn.</summary>
public class SlicingStepView<T> : RecipeStepView<T>
    where T : SlicingRecipeStep
{
    public const float FinishCuttingDelay = 1;
    const float RestAfterLastCut = 0.3f;

    protected SlicingSequence? m_SlicingSequence;
    protected CuttingTool? m_CuttingTool;
    protected RecipeItem? m_Sliceable;
    Timer? _slicingFinishedTimer;

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_SlicingSequence.Live?.UnregisterObserver(this);
        m_CuttingTool.Live?.UnregisterObserver(this);
        _slicingFinishedTimer?.OnDone -= OnStepFinish;
        _slicingFinishedTimer = null;
        m_Sliceable = null;
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (ReferenceEquals(subject, m_SlicingSequence) && argument is SlicingSequence.eSlicingEvent.SEQUENCE_FINISHED)
            OnSequenceFinished();
        else if (ReferenceEquals(subject, m_CuttingTool) && argument is CuttingTool.eCuttingEvents.ToolTouchBegan)
            OnToolTouchBegan();
    }

    protected virtual void OnToolTouchBegan() { }

    protected virtual void OnSequenceFinished()
    {
        HideApplianceSelectionButton(); // with another knife the last cut would close again
        After(RestAfterLastCut, PutKnifeAside);
        _slicingFinishedTimer?.OnDone -= OnStepFinish;
        _slicingFinishedTimer = new Timer(FinishCuttingDelay) { IsHandlingPauseManager = true };
        _slicingFinishedTimer.OnDone += OnStepFinish;
        _slicingFinishedTimer.Start();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        _slicingFinishedTimer?.Update();
    }

    protected override void LoadStep()
    {
        base.LoadStep();
        m_Sliceable = DishOfStep;
        if (m_Sliceable != null && (SceneSetup as SlicingSceneSetup)?.DessertAnchor is { } anchor)
            RegisterRecipeItem(m_Sliceable, anchor);
        HideApplianceSelectionButton();
    }

    protected override void OnDisplayCompleted()
    {
        m_SlicingSequence = m_Sliceable.Live?.GetInChildren<SlicingSequence>(true);
        m_SlicingSequence.Live?.RegisterObserver(this);
        base.OnDisplayCompleted();
    }

    protected override void InitAppliance(ApplianceTool? appliance)
    {
        if (appliance is CuttingTool knife)
        {
            knife.TakePlaceOf(null, Owner);
            knife.Transform.Position = knife.Transform.Position.WithX(ScreenEdges.BeyondRight); // from there it comes to the first cut
            Take(knife, false);
            ShowApplianceSelectionButton();
            InitializeApplianceToolSelectionButton(knife);
        }
        base.InitAppliance(appliance);
    }

    void Take(CuttingTool knife, bool isActive)
    {
        m_CuttingTool = knife;
        knife.m_TouchableObject.Live?.IsActive = isActive;
        knife.RegisterObserver(this);
    }

    protected override void OnStepStarted()
    {
        base.OnStepStarted();
        if (m_SlicingSequence is { IsSequenceDone: true })
            m_SlicingSequence.Reset(); // from an earlier step, or the child has come back
        if (m_SlicingSequence is { IsSequenceDone: false })
            m_SlicingSequence.SetTool(m_CuttingTool);
        else
        {
            Log.Error($"'{m_RecipeStep!.RecipeStepDessert()}' has no cuts.", Owner);
            PassBy();
        }
    }

    protected override void ReplaceAppliance(ApplianceTool? appliance)
    {
        base.ReplaceAppliance(appliance);
        m_CuttingTool.Live?.UnregisterObserver(this);
        if (appliance is CuttingTool knife)
        {
            knife.TakePlaceOf(m_CuttingTool, Owner);
            Take(knife, knife.m_TouchableObject is { IsActive: true });
        }
        m_SlicingSequence.Live?.SetTool(m_CuttingTool);
        m_Sliceable.Live?.Reset();
    }

    /// <summary>It hangs on a cut of the dish, which goes its own way.</summary>
    void TakeKnifeFromDish()
    {
        m_SlicingSequence.Live?.LetGo();
        m_CuttingTool.Live?.Owner.MoveUnder(Owner);
    }

    /// <summary>It slides out on the side where it is, and not through the dish.</summary>
    void LetKnifeLeave()
    {
        TakeKnifeFromDish();
        if (m_CuttingTool is not { IsDestroyed: false, Transform: var knife })
            return;
        bool isLeft = m_Sliceable != null && knife.Position.X < m_Sliceable.Transform.Position.X;
        RegisterRecipeItem(m_CuttingTool, knife, isLeft);
    }

    /// <summary>What is cut is seen whole, and leaves without it.</summary>
    void PutKnifeAside()
    {
        LetKnifeLeave();
        if (m_CuttingTool is { IsDestroyed: false } knife)
            m_ItemPositionner.Live?.HideSingleItem(knife);
    }

    protected override void OnStepChanged()
    {
        base.OnStepChanged();
        LetKnifeLeave();
    }

    protected override void OnQuit()
    {
        TakeKnifeFromDish();
        base.OnQuit();
    }
}

public class SlicingStepView : SlicingStepView<SlicingRecipeStep>;
