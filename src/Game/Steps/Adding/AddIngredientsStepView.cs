namespace Corvel.QZB;

/// <summary>Everything that belongs into the bowl stands beside it; when the last thing is in, the step is over.</summary>
public class AddIngredientsStepView<T> : RecipeStepView<T>
    where T : AddIngredientsRecipeStep
{
    public const float ItemAnimationVelocity = 850;
    public const string IngredientAddedCustomVOKey = "INGREDIENT_ADDED";
    public const string EventOnIngredientReadyToPour = "ON_INGREDIENT_READY_TO_POUR";
    public const string EventOnIngredientStartToPour = "ON_INGREDIENT_START_TO_POUR";
    public const string Adding = "ADDING";
    public const string Tilt = "TILT";
    public const string Tappable = "TAPPABLE";
    const string ParameterKey = "Ingredient";

    public bool m_DisplayIngredientOnRight = true;
    public float m_ItemAnimationVelocity = ItemAnimationVelocity;
    public Bowl? m_Bowl;
    protected readonly List<IngredientObject> m_IngredientObjects = [];
    protected IngredientObject? UniqueSelectedIngredientObject;
    protected readonly List<IngredientObject> _ingredientObjectsHidden = [];

    protected virtual bool RegisterBowlAsRecipeItem => true;
    protected override bool IsPartlyDone => _ingredientObjectsHidden.Count > 0;
    protected AddIngredientsSceneSetup? CustomSceneSetup => SceneSetup as AddIngredientsSceneSetup;

    static IngredientObject.eIngredientObjectState StateOf(IngredientObject thing) => thing.CurrentState;

    protected override void OnWake()
    {
        base.OnWake();
        m_ItemPositionner.Live?.m_ItemMovementVelocity = m_ItemAnimationVelocity;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        foreach (var thing in m_IngredientObjects)
            Destroy(thing.Live?.Owner);
        m_IngredientObjects.Clear();
    }

    protected override void OnAppFocus(bool hasFocus)
    {
        if (!hasFocus)
            TouchManager.Present?.CancelAllTouches();
    }

    // ---- what stands there ----

    protected override void LoadStep()
    {
        base.LoadStep();
        if (m_RecipeStep is null)
            return;
        FindBowl();
        foreach (var (type, amounts) in m_RecipeStep.ToAddIngredientsList)
            for (int i = 0; i < amounts.Count; i++)
                CreateIngredientFromXml(type, i);
        LoadIngredientFromParameters();
        foreach (var thing in m_IngredientObjects)
        {
            thing.IsActive = false;
            thing.RegisterObserver(this);
            thing.TouchableObject?.IsDraggable = true;
        }
    }

    void FindBowl()
    {
        if (m_Bowl != null || m_RecipeStep is null)
            return;
        m_Bowl = BowlOfStep.Live ?? DishOfStep?.Get<Bowl>();
    }

    protected virtual void CreateIngredientFromXml(string type, int index)
    {
        var amount = m_RecipeStep!.ToAddIngredientsList[type][index];
        int things = amount.QuantityUnit == BakingEnums.eIngredientUnit.UNIT ? (int)MathF.Ceiling(amount.Quantity) : 1;
        for (int i = 0; i < things; i++)
            LoadIngredients(amount);
    }

    protected IngredientObject? LoadIngredients(RecipeIngredient ingredient)
    {
        string path = ingredient.IngredientPrefabPath ?? m_RecipeStep!.IngredientPrefabPath;
        if (RecipeAssetsLoader.LoadAssetItem<IngredientObject>(ingredient.IngredientType, path) is not { } thing)
            return null;
        thing.InitIngredient(ingredient);
        thing.Owner.MoveUnder(Owner);
        thing.Transform.LocalPosition = default;
        thing.Owner.Active = false;
        SetupIngredient(thing);
        return thing;
    }

    protected virtual void SetupIngredient(IngredientObject thing)
    {
        thing.SetIngredientParameters(m_Bowl, m_RecipeStep, false);
        m_IngredientObjects.Add(thing);
    }

    /// <summary>One that the step before made.</summary>
    protected void LoadIngredientFromParameters()
    {
        if (m_RecipeStep!.StepParameters?.GetValueOrDefault(ParameterKey) is not RecipeIngredient brought)
            return;
        var thing = RecipeManager.Instance.PersistantIngredients?.GetValueOrDefault(brought.IngredientType) as IngredientObject;
        if (thing != null)
            SetupIngredient(thing);
        else if ((thing = LoadIngredients(brought)) is null)
            return;
        m_RecipeStep.ToAddIngredientsList.TryAdd(thing.IngredientType, [thing.RecipeIngredient ?? brought]);
        RecipeManager.Instance.AddIngredientToRecipe(brought.IngredientType, brought.Quantity, brought.QuantityUnit, false);
    }

    // ---- opening ----

    public override void StartOpeningSequence()
    {
        if (CustomSceneSetup is { } setup)
        {
            for (int i = 0; i < m_IngredientObjects.Count; i++)
                if (AnchorOf(setup, i) is { } anchor)
                    RegisterRecipeItem(
                        m_IngredientObjects[i],
                        setup.OnCounter(anchor.Position, m_IngredientObjects[i]),
                        anchor.LocalScale,
                        !m_DisplayIngredientOnRight,
                        true
                    );
            if (RegisterBowlAsRecipeItem && m_Bowl != null && setup.m_BowlAnchor != null)
                RegisterRecipeItem(m_Bowl, setup.m_BowlAnchor, true, setup.m_SlideBowlInOut);
        }
        base.StartOpeningSequence();
    }

    Transform? AnchorOf(AddIngredientsSceneSetup setup, int index)
    {
        if (setup.m_IngredientAnchors.Count == 0)
            Log.Warning("At least one ingredient anchor is required.", Owner);
        else if (index >= setup.m_IngredientAnchors.Count)
            Log.Warning("More recipe items than anchors! Using previous anchors.", Owner);
        return setup.m_IngredientAnchors.Count == 0
            ? null
            : setup.m_IngredientAnchors[Math.Min(index, setup.m_IngredientAnchors.Count - 1)];
    }

    protected override void OnDisplayCompleted()
    {
        Prompt(Adding);
        base.OnDisplayCompleted();
    }

    protected override void OnStepStarted()
    {
        base.OnStepStarted();
        InitIngredients();
    }

    protected virtual void InitIngredients()
    {
        SetIngredientsActive(true);
        foreach (var thing in m_IngredientObjects)
            if (thing.m_MoveToAnchorOnStart)
                BringOver(thing);
    }

    protected void BringOver(IngredientObject thing)
    {
        thing.IsActive = false;
        thing.MoveToAnchorPosition(m_Bowl?.m_AddIngredientAnchor);
        Listen(thing, true);
    }

    protected virtual void SetIngredientsActive(bool active)
    {
        foreach (var thing in m_IngredientObjects)
            thing.Live?.IsActive = active;
    }

    void Listen(IngredientObject thing, bool listens)
    {
        thing.m_OnAnimationOver -= OnIngredientAnimationOver;
        if (listens)
            thing.m_OnAnimationOver += OnIngredientAnimationOver;
    }

    // ---- playing ----

    protected virtual bool AllIngredientsAdded() =>
        m_IngredientObjects.TrueForAll(t =>
            StateOf(t) is IngredientObject.eIngredientObjectState.NONE or IngredientObject.eIngredientObjectState.EXIT
        );

    /// <summary>What leaves for another thing is not taken any more.</summary>
    protected virtual bool CanReactivateIngredientAfterSequence(IngredientObject thing) =>
        !thing.MarkedAsHiding
        && StateOf(thing)
            is IngredientObject.eIngredientObjectState.IDLE
                or IngredientObject.eIngredientObjectState.MOVE_BACK_TO_START_ANCHOR;

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (subject is not IngredientObject thing)
            return;
        if (argument is IngredientObject.eIngredientObjectEvent what)
            OnIngredientEvent(thing, what);
        if (thing is not TappableIngredientObject || argument is not TappableIngredientObject.eTappableIngredientAction tap)
            return;
        if (tap == TappableIngredientObject.eTappableIngredientAction.AllIngredientTapped && AllIngredientsAdded())
            return;
        Prompt(tap == TappableIngredientObject.eTappableIngredientAction.Tapped ? Tappable : Adding);
    }

    void OnIngredientEvent(IngredientObject thing, IngredientObject.eIngredientObjectEvent what)
    {
        ResumePrompt();
        switch (what)
        {
            case IngredientObject.eIngredientObjectEvent.DRAG_BEGAN:
                Listen(thing, true);
                if (thing.TouchableObject is { IsUniqueSelectable: true })
                    OnUniqueIngredientObjectDragged(thing);
                break;
            case IngredientObject.eIngredientObjectEvent.DRAG_RELEASE_OUTSIDE_TARGET_ZONE:
                if (ReferenceEquals(thing, UniqueSelectedIngredientObject))
                    FreeOthers(thing); // while it flies home
                break;
            case IngredientObject.eIngredientObjectEvent.DRAG_SUCCESSFUL:
                OnOverBowl(thing);
                break;
            case IngredientObject.eIngredientObjectEvent.BACK_TO_IDLE:
                Listen(thing, false);
                break;
            case IngredientObject.eIngredientObjectEvent.SEQUENCE_FINISHED:
                OnSequenceFinished(thing);
                break;
            case IngredientObject.eIngredientObjectEvent.ADD_INGREDIENTS_START:
                SendEvent(EventOnIngredientStartToPour, thing);
                break;
            case IngredientObject.eIngredientObjectEvent.POUR_INGREDIENT_START:
                SendEvent(EventOnIngredientStartToPour, thing is TiltableIngredientObject ? thing : null);
                break;
        }
    }

    void OnOverBowl(IngredientObject thing)
    {
        SendEvent(EventOnIngredientReadyToPour, thing);
        if (thing is TappableIngredientObject or IngredientEgg)
            Prompt(Tappable);
        else if (thing is TiltableIngredientObject)
            Prompt(Tilt);
        if (thing is not TiltableIngredientObject || StateOf(thing) == IngredientObject.eIngredientObjectState.ADD_INGREDIENTS)
            PlayCustomVO(IngredientAddedCustomVOKey); // a bottle tells it on its way too
        if (m_RecipeStep is not { UseOnlyOneIngredientOfMany: true } || m_ItemPositionner == null)
            return;
        foreach (var other in m_IngredientObjects)
            if (!ReferenceEquals(other, thing))
                m_ItemPositionner.HideSingleItem(other);
    }

    void FreeOthers(IngredientObject than)
    {
        foreach (var other in m_IngredientObjects)
            if (!ReferenceEquals(other, than) && !other.MarkedAsHiding && StateOf(other) != IngredientObject.eIngredientObjectState.NONE)
                other.IsActive = true;
    }

    protected virtual void OnUniqueIngredientObjectDragged(IngredientObject thing)
    {
        UniqueSelectedIngredientObject = thing;
        foreach (var other in m_IngredientObjects)
            if (!ReferenceEquals(other, thing))
                other.IsActive = false;
    }

    void OnSequenceFinished(IngredientObject thing)
    {
        Listen(thing, false);
        foreach (var other in m_IngredientObjects)
            if (CanReactivateIngredientAfterSequence(other))
                other.IsActive = true;
        if (!AllIngredientsAdded())
            Prompt(Adding);
    }

    /// <summary>This one is in; the last one ends the step and leaves with its closing.</summary>
    protected virtual void OnIngredientAnimationOver(IngredientObject thing)
    {
        if (!_ingredientObjectsHidden.Contains(thing))
            _ingredientObjectsHidden.Add(thing);
        if (m_RecipeStep is { UseOnlyOneIngredientOfMany: true } || _ingredientObjectsHidden.Count >= m_IngredientObjects.Count)
        {
            OnStepFinish();
            return;
        }
        m_ItemPositionner.Live?.HideSingleItem(thing);
    }

    public override void StartClosingSequence()
    {
        SetIngredientsActive(false);
        if (m_StepState == eStepState.GOING_TO_NEXT && _ingredientObjectsHidden is [.., { IsDestroyed: false } last])
            m_ItemPositionner.Live?.HideSingleItem(last); // else it would hang over the bowl as long as the child is praised
        base.StartClosingSequence();
    }

    // ---- coming back ----

    protected override void Reset()
    {
        base.Reset();
        if (m_RecipeStep is null)
            return;
        RemoveIngredientsFromBowl();
        if (m_RecipeStep.StepParameters?.GetValueOrDefault(ParameterKey) is RecipeIngredient brought)
            m_RecipeStep.ToAddIngredientsList.Remove(brought.IngredientType);
        ResetIngredientsQuantities();
    }

    void RemoveIngredientsFromBowl()
    {
        FindBowl();
        if (m_Bowl != null)
            foreach (var (type, added) in m_RecipeStep!.AddedIngredientsForInstruction)
                m_Bowl.AddIngredient(type, -added.Quantity, false);
        m_RecipeStep!.AddedIngredientsForInstruction.Clear();
    }

    void ResetIngredientsQuantities()
    {
        foreach (var (_, amounts) in m_RecipeStep!.ToAddIngredientsList)
        foreach (var amount in amounts)
            amount.Quantity = amount.InitialQuantity;
    }
}

public class AddIngredientsStepView : AddIngredientsStepView<AddIngredientsRecipeStep>
{
    protected override void OnStepStarted()
    {
        base.OnStepStarted();
        if (m_IngredientObjects.Count == 0)
            PassBy(); // the step before has brought nothing
    }
}
