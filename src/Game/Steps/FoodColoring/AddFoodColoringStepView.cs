namespace Corvel.QZB;

/// <summary>A colour from the tray brings its bottle over the bowl; each tap lets a drop fall.</summary>
public class AddFoodColoringStepView<T> : RecipeStepView<T>, IBakingTrayListener
    where T : AddFoodColoringRecipeStep
{
    public const int NUMBER_OF_DROP_BY_TAP = 1;
    public const int MAX_NUMBER_OF_DROP = 3;

    public Transform? m_BowlAnchor;
    public bool m_DisplayIngredientOnRight = true;
    public SoundClip[] m_RandomDropsSFX = [];
    protected Bowl? m_Bowl;
    protected FoodColoringIngredientObject? m_SelectedFoodColoringIngredient;

    public FoodColoringIngredientObject? SelectedFoodColoringIngredient => m_SelectedFoodColoringIngredient;

    /// <summary>A bottle that hangs over the bowl asks for taps, not for a colour.</summary>
    protected override bool IsAtWork => m_SelectedFoodColoringIngredient is { IsDestroyed: false, IsAwaitingTaps: true };
    protected override bool IsPartlyDone => IsAtWork;

    protected string BottleType => m_SelectedFoodColoringIngredient == null ? "" : m_SelectedFoodColoringIngredient.IngredientType;

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_Bowl.Live?.UnregisterObserver(this);
        m_Bowl = null;
        m_SelectedFoodColoringIngredient.Live?.UnregisterObserver(this);
        m_SelectedFoodColoringIngredient = null;
    }

    void FindBowl()
    {
        if (m_Bowl == null)
            m_Bowl = BowlOfStep;
    }

    protected override void LoadStep()
    {
        base.LoadStep();
        if (m_RecipeStep is null)
            return;
        FindBowl();
        if (m_Bowl != null && m_BowlAnchor != null)
            RegisterRecipeItem(m_Bowl, m_BowlAnchor, m_DisplayIngredientOnRight);
    }

    public override void OnViewOpened()
    {
        base.OnViewOpened();
        ShowPromotion();
    }

    protected override void OnStepStarted()
    {
        base.OnStepStarted();
        if (m_TrayController?.TrayDataController?.m_ScrollItemController is not { } scroller)
            return;
        if (scroller.ItemContainers.Count > 1)
        {
            ShowNextButton();
            m_TrayController.OpenTray(true);
            m_TrayController.InviteWhile(null); // colour is what the child is here for, though it may go on
        }
        else if (scroller.ItemContainers.Count == 1 && scroller.ItemContainers[0].Get<ItemContainer>() is { } only)
            LoadFoodColoringObject(only);
    }

    // ---- colours ----

    public virtual void OnItemTouchTap(ItemContainer container) => Choose(container);

    public virtual void OnItemTouchDrag(ItemContainer container) { }

    public SceneObject? MakeForHand(string item)
    {
        if (MakeBottle(item) is not { } bottle)
            return null;
        if (m_Bowl?.m_AddIngredientAnchor is { } above)
            bottle.Transform.LocalScale = above.LocalScale;
        return bottle.Owner;
    }

    public virtual bool OnItemTouchDrop(ItemContainer container) => GoOnFrom(container, Choose(container));

    /// <summary>The type of the bottle that an item of the tray brings.</summary>
    protected virtual string BottleTypeOf(ItemContainer container) => container.ItemID ?? "";

    /// <summary>Every choice begins anew, also of the same colour. Returns the bottle that comes, unless it is there already.</summary>
    FoodColoringIngredientObject? Choose(ItemContainer container)
    {
        m_Bowl.Live?.LetDropSpread();
        ClearColoring();
        if (
            m_SelectedFoodColoringIngredient is { IsDestroyed: false, MarkedAsHiding: false } bottle
            && bottle.ItemState != RecipeItem.eItemState.HIDDEN
            && BottleType == BottleTypeOf(container)
            && !bottle.AreAllTapsDone()
        )
        {
            bottle.ResetNumberOfTap();
            return null;
        }
        LoadFoodColoringObject(container);
        return m_SelectedFoodColoringIngredient;
    }

    protected virtual void LoadFoodColoringObject(ItemContainer container)
    {
        if (container.ItemID is { Length: > 0 } colour)
            OnSetFoodColoringColor(MakeBottle(colour));
    }

    protected virtual FoodColoringIngredientObject? MakeBottle(string colour) => MakeBottle(colour, colour, MAX_NUMBER_OF_DROP);

    protected static FoodColoringIngredientObject? MakeBottle(string template, string type, float drops)
    {
        var bottle = RecipeAssetsLoader.LoadAssetItem<FoodColoringIngredientObject>(template);
        bottle?.InitIngredient(new RecipeIngredient(type, drops, BakingEnums.eIngredientUnit.DROP, false));
        return bottle;
    }

    protected void OnSetFoodColoringColor(FoodColoringIngredientObject? bottle)
    {
        if (m_RecipeStep is null)
            return;
        if (m_SelectedFoodColoringIngredient is { IsDestroyed: false } old)
        {
            old.ForgetDrops();
            m_ItemPositionner.Live?.HideSingleItem(old);
            old.IsActive = false;
            m_SelectedFoodColoringIngredient = null;
            ClearColoring();
        }
        if (bottle == null)
            return;
        m_SelectedFoodColoringIngredient = bottle;
        bottle.SetIngredientParameters(m_Bowl, null, false);
        bottle.Owner.MoveUnder(Owner);
        bottle.Owner.Active = false;
        if (m_Bowl?.m_AddIngredientAnchor is { } above)
            RegisterRecipeItem(bottle, above, !m_DisplayIngredientOnRight);
        m_ItemPositionner.Live?.DisplaySingleItem(bottle);
        bottle.RegisterObserver(this);
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (subject is not FoodColoringIngredientObject bottle)
            return;
        if (argument is FoodColoringIngredientObject.eEvents.SplashEnded)
        {
            if (ReferenceEquals(bottle, m_SelectedFoodColoringIngredient))
                AddFoodColoring();
        }
        else if (argument is FoodColoringIngredientObject.eEvents.AllIngredientsTapped)
            m_ItemPositionner.Live?.HideSingleItem(bottle);
        else if (argument is RecipeItem.eItemState.DISPLAYED)
            OnIngredientDisplayed(bottle);
        else if (argument is RecipeItem.eItemState.HIDDEN)
            OnIngredientHidden(bottle);
    }

    protected virtual void OnIngredientDisplayed(FoodColoringIngredientObject bottle) => bottle.IsActive = true;

    protected virtual void OnIngredientHidden(FoodColoringIngredientObject bottle) => UnloadSelectedItem(bottle);

    protected virtual void UnloadSelectedItem(FoodColoringIngredientObject? bottle)
    {
        if (bottle == null)
            return;
        if (ReferenceEquals(bottle, m_SelectedFoodColoringIngredient))
        {
            bottle.StopSplash(true);
            m_SelectedFoodColoringIngredient = null;
        }
        bottle.UnregisterObserver(this);
        UnregisterRecipeItem(bottle);
        Destroy(bottle.Owner);
    }

    // ---- drops ----

    protected virtual void AddFoodColoring()
    {
        if (m_Bowl == null)
            return;
        string colour = BottleType;
        m_Bowl.LetDropSpread();
        if (m_Bowl.FoodColoringIngredients is { Count: > 0 } before && !before.ContainsKey(colour))
            m_Bowl.ClearFoodColoring();
        RecipeManager.Instance.AddIngredientToRecipe(
            colour,
            NUMBER_OF_DROP_BY_TAP,
            m_SelectedFoodColoringIngredient!.RecipeIngredient?.QuantityUnit ?? BakingEnums.eIngredientUnit.DROP,
            false
        ); // the bowl reads the unit there
        AddFoodColoringToBowl(colour);
        AddItem(colour, NUMBER_OF_DROP_BY_TAP);
        int needed = Math.Min(m_RecipeStep!.NumberOfRequiredDrops, m_SelectedFoodColoringIngredient.m_NumberOfTap);
        if ((int)m_RecipeStep.AddedItems.GetValueOrDefault(colour) >= needed)
            ShowNextButton();
        AudioManager.Instance?.PlayRandomSFX(m_RandomDropsSFX);
    }

    protected virtual void AddFoodColoringToBowl(string colour) => m_Bowl!.AddFoodColoring(colour, NUMBER_OF_DROP_BY_TAP);

    protected virtual void ClearColoring()
    {
        m_Bowl.Live?.ClearFoodColoring();
        ClearAddedItems();
    }

    // ---- away ----

    /// <summary>A drop that still falls counts. A colour that was chosen is there, though no drop of it has fallen.</summary>
    protected override void OnStepFinish()
    {
        if (m_SelectedFoodColoringIngredient is { IsDestroyed: false } bottle)
        {
            bottle.StopSplash(true);
            if (m_RecipeStep!.AddedItems.Count == 0)
                AddFoodColoring();
        }
        base.OnStepFinish();
    }

    protected override void Reset()
    {
        base.Reset();
        FindBowl();
        ClearColoring();
    }

    public override void StartClosingSequence()
    {
        base.StartClosingSequence();
        if (State == ViewStateId.Closed)
            return;
        m_SelectedFoodColoringIngredient.Live?.StopSplash(false);
        m_TrayController.Live?.CloseTray();
    }
}

public class AddFoodColoringStepView : AddFoodColoringStepView<AddFoodColoringRecipeStep>;
