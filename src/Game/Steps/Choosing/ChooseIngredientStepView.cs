/*
 * Offers several ingredients and passes the touched one on to the next step. LoadStep creates the
 * things, inactive at first, and lays an invisible button over each; StartOpeningSequence gives
 * them their places, and OnNotify turns a touch into the choice. TellNextStep then detaches the
 * chosen thing from this view and hands it to RecipeManager. A button's id is the index of its
 * thing in m_IngredientObjects, so that list must keep its order while the buttons exist.
 */
namespace Corvel.QZB;

/// <summary>The things stand beside the bowl; the one that is touched goes with the child into the next step.</summary>
public class ChooseIngredientStepView<T> : RecipeStepView<T>
    where T : ChooseIngredientRecipeStep
{
    public const float ITEM_ANIMATION_VELOCITY = 850;
    /// <summary>
    /// The key under which the next step finds the chosen RecipeIngredient.
    /// </summary>
    const string ParameterKey = "Ingredient";

    public bool m_DisplayIngredientOnRight = true;
    protected Bowl? m_Bowl;
    protected readonly List<IngredientObject> m_IngredientObjects = [];
    protected readonly List<UIButton> m_UIButtons = [];
    protected IngredientObject? m_ChoosenIngredient;

    public Bowl? BowlInView => m_Bowl;
    protected ChooseIngredientSceneSetup? CustomSceneSetup => SceneSetup as ChooseIngredientSceneSetup;

    protected override void OnWake()
    {
        base.OnWake();
        m_ItemPositionner.Live?.m_ItemMovementVelocity = ITEM_ANIMATION_VELOCITY;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        // The chosen thing is spared, because RecipeManager holds it for the steps to come.
        foreach (var thing in m_IngredientObjects)
            if (thing != null && !ReferenceEquals(thing, m_ChoosenIngredient))
                Destroy(thing.Owner);
        m_IngredientObjects.Clear();
        m_ChoosenIngredient = null;
    }

    // ---- what stands there ----

    protected override void LoadStep()
    {
        base.LoadStep();
        if (m_RecipeStep is not { } step)
            return;
        m_Bowl = BowlOfStep;
        // The order of the recipe decides which anchor each thing gets later.
        foreach (string type in step.ToChooseIngredientsList.Keys)
            CreateIngredient(type);
        foreach (var thing in m_IngredientObjects)
        {
            thing.Owner.Active = thing.IsActive = false; // the view may open later than it loads
            thing.TouchableObject?.IsDraggable = false;
        }
        CreateSelectors();
    }

    protected virtual void CreateIngredient(string type) => LoadIngredients(type);

    protected virtual void LoadIngredients(string type)
    {
        // A type without an asset is skipped, so there may be fewer things than the recipe offers.
        if (RecipeAssetsLoader.LoadAssetItem<IngredientObject>(type) is not { } thing)
            return;
        thing.InitIngredient(m_RecipeStep!.ToChooseIngredientsList[type]);
        thing.Owner.MoveUnder(Owner);
        thing.Transform.LocalPosition = default;
        m_IngredientObjects.Add(thing);
    }

    /// <summary>Each thing gets a button before it, as large as the part that the child would hold.</summary>
    protected virtual void CreateSelectors()
    {
        for (int i = 0; i < m_IngredientObjects.Count; i++)
        {
            // Things without a touchable part get no button, yet the ids still count them: if the
            // second of three has none, the ids are 0 and 2. So a thing is looked up by
            // UIButtonID, not by the button's place in m_UIButtons.
            if (m_IngredientObjects[i].TouchableObject is not { } part)
                continue;
            SceneObject selector = new("SelectionButton");
            selector.MoveUnder(part.Owner, keepWorld: false);
            // Nearer than the part itself, so that the button lies in front of it.
            selector.Transform.LocalPosition = new Vector3(0, 0, -1);
            var area = selector.Add<BoxShape>();
            if (part.Get<BoxShape>() is { } shape)
            {
                area.Size = shape.Size;
                area.Center = shape.Center;
            }
            var button = selector.Add<UIButton>();
            button.UIButtonID = i;
            button.SetTouchPriority(part.TouchPriority);
            button.RegisterObserver(this);
            m_UIButtons.Add(button);
        }
    }

    public override void StartOpeningSequence()
    {
        if (CustomSceneSetup is { } setup)
        {
            // Things and anchors are paired by index as far as both lists reach: three things and
            // two anchors place the first two.
            for (int i = 0; i < Math.Min(m_IngredientObjects.Count, setup.m_IngredientAnchors.Count); i++)
                RegisterRecipeItem(m_IngredientObjects[i], setup.m_IngredientAnchors[i], !m_DisplayIngredientOnRight);
            if (m_Bowl != null && setup.m_BowlAnchor is { } place)
                RegisterRecipeItem(m_Bowl, place);
        }
        base.StartOpeningSequence();
    }

    protected override void OnStepStarted()
    {
        base.OnStepStarted();
        if (m_IngredientObjects.Count == 0)
            PassBy(); // nothing to choose from
    }

    // ---- choosing ----

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        // Only the press counts, and only while the step is playing and neither the flow is busy
        // nor the game paused. The Contains check matters because the id of a foreign button would
        // point to a wrong thing or past the end of the list.
        if (
            argument is not ButtonComponentState.ButtonDown
            || m_StepState != eStepState.PLAYING
            || FlowManager.Instance.IsBusy
            || PauseManager.Instance.IsPaused
            || subject is not UIButton button
            || !m_UIButtons.Contains(button)
        )
            return;
        m_ChoosenIngredient = m_IngredientObjects[button.UIButtonID];
        Moves.Squash(m_ChoosenIngredient.Transform);
        OnNextStep();
    }

    protected override Dictionary<string, object?>? TellNextStep()
    {
        // Without a choice, or with a thing that has no RecipeIngredient, the next step gets an
        // empty set of parameters.
        if (m_ChoosenIngredient is not { RecipeIngredient: { } ingredient } chosen)
            return [];
        // Detached first, so that the thing no longer answers to this view when RecipeManager
        // takes it over.
        PrepareChoosenIngredient();
        RecipeManager.Instance.AddPersistantIngredient(chosen.IngredientType, chosen);
        return new() { [ParameterKey] = ingredient };
    }

    protected virtual void PrepareChoosenIngredient()
    {
        // The thing outlives this view: it must neither react to touches, nor be placed by the
        // view, nor notify it any longer.
        m_ChoosenIngredient!.IsActive = false;
        UnregisterRecipeItem(m_ChoosenIngredient);
        m_ChoosenIngredient.UnregisterObserver(this);
    }

    // ---- away ----

    public override void StartClosingSequence()
    {
        // From here on the things take no part, though they stay visible while the view closes.
        foreach (var thing in m_IngredientObjects)
            thing.Live?.IsActive = false;
        base.StartClosingSequence();
    }

    public override void OnViewClosed()
    {
        base.OnViewClosed();
        OnLoadSelectionButtons();
    }

    protected virtual void OnLoadSelectionButtons()
    {
        for (int i = m_UIButtons.Count - 1; i >= 0; i--)
        {
            if (m_UIButtons[i] == null)
                continue;
            // Unregistered before it is destroyed, so that the button holds no reference to this
            // view. The list is emptied only after the loop, which keeps the indices valid.
            m_UIButtons[i].UnregisterObserver(this);
            DestroyNow(m_UIButtons[i].Owner);
        }
        m_UIButtons.Clear();
    }
}

public class ChooseIngredientStepView : ChooseIngredientStepView<ChooseIngredientRecipeStep>;
