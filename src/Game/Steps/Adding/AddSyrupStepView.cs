/*
 * Turns a flavour picked from the tray into a bottle that is tapped to pour syrup on the dish. A
 * tap or a drop leads to Choose, which wipes the earlier syrup, takes it out of the recipe and
 * loads the new bottle. When that bottle reports that all its taps are done, the flavour is booked
 * and the syrup animation starts; the end of the animation hides the bottle, and a bottle that
 * reports HIDDEN is destroyed. At most one bottle is selected at a time, and _selectedSyrup holds
 * it.
 */
using Corvel.QZB.Steps.AddSyrup;
using Corvel.QZB.Steps.IngredientObjects;

namespace Corvel.QZB;

/// <summary>A flavour from the tray brings its bottle; the syrup of the one before is gone then.</summary>
public class AddSyrupStepView<T> : RecipeStepView<T>, IBakingTrayListener
    where T : AddSyrupRecipeStep
{
    [Authored]
    Transform? _bowlAnchor;

    [Authored]
    Transform? _bottleAnchor;

    [Authored]
    SoundClip[] _sfxs = [];

    RecipeItem? _dish;
    SyrupBottleIngredientObject? _selectedSyrup;
    SyrupHandler? _syrupHandler;

    /// <summary>A bottle that hangs over the glass asks for taps, not for a syrup.</summary>
    protected override bool IsAtWork => _selectedSyrup is { IsDestroyed: false, IsAwaitingTaps: true };
    protected override bool IsPartlyDone => IsAtWork;

    protected override void OnDestroyed()
    {
        _selectedSyrup.Live?.UnregisterObserver(this);
        // The handler belongs to the dish, not to this view, so it could still call back after the
        // view is gone.
        _syrupHandler.Live?.AnimationDone -= OnSyrupAnimationDone;
        _selectedSyrup = null;
        _syrupHandler = null;
        _dish = null;
        base.OnDestroyed();
    }

    protected override void LoadStep()
    {
        base.LoadStep();
        FindDish();
        if (_dish != null && _bowlAnchor != null)
            RegisterRecipeItem(_dish, _bowlAnchor);
    }

    void FindDish()
    {
        if (DishOfStep is not { } dish)
            return;
        (_dish, _syrupHandler) = (dish, dish.GetInChildren<SyrupHandler>(true));
    }

    protected override void OnStepStarted()
    {
        base.OnStepStarted();
        ShowNextButton();
        OfferTray();
    }

    // ---- the bottle ----

    public virtual void OnItemTouchTap(ItemContainer container) => Choose(container);

    public virtual void OnItemTouchDrag(ItemContainer container) { }

    /// <summary>
    /// This bottle is just for carrying: it is neither selected nor observed, and a drop makes
    /// another through Choose. It takes the anchor's scale so that both look the same size.
    /// </summary>
    public SceneObject? MakeForHand(string item)
    {
        if (MakeBottle(item) is not { } bottle)
            return null;
        if (_bottleAnchor != null)
            bottle.Transform.LocalScale = _bottleAnchor.LocalScale;
        return bottle.Owner;
    }

    public virtual bool OnItemTouchDrop(ItemContainer container) => GoOnFrom(container, Choose(container));

    /// <summary>Returns the bottle that comes, unless it is there already.</summary>
    SyrupBottleIngredientObject? Choose(ItemContainer container)
    {
        // Picking the flavour whose bottle is already there changes nothing. Once that bottle has
        // been hidden the field is null, so the same flavour wipes the syrup and starts afresh.
        if (_selectedSyrup != null && _selectedSyrup.IngredientType == container.ItemID)
            return null;
        _syrupHandler.Live?.Wipe();
        ForgetSyrup();
        LoadBottle(container.ItemID);
        return _selectedSyrup;
    }

    void LoadBottle(string? flavour)
    {
        if (string.IsNullOrEmpty(flavour) || MakeBottle(flavour) is not { } bottle)
            return;
        bottle.InitIngredient(new RecipeIngredient(flavour, 1, BakingEnums.eIngredientUnit.UNIT, false));
        OnSyrupSet(bottle);
    }

    SyrupBottleIngredientObject? MakeBottle(string flavour) =>
        RecipeAssetsLoader.LoadAssetItem<SyrupBottleIngredientObject>(
            flavour,
            m_RecipeStep!.BottlePrefabPath ?? nameof(SyrupBottleIngredientObject)
        );

    void OnSyrupSet(SyrupBottleIngredientObject bottle)
    {
        // If the syrup before is still running, its end would otherwise call HideBottle and take
        // away the new bottle.
        _syrupHandler.Live?.AnimationDone -= OnSyrupAnimationDone;
        // Must come before the assignment, because HideBottle works on _selectedSyrup and then
        // clears it.
        HideBottle();
        _selectedSyrup = bottle;
        bottle.SetIngredientParameters(_dish?.Get<Bowl>(), null, false); // a tap on the glass means the bottle as well
        bottle.Owner.MoveUnder(Owner);
        bottle.Owner.Active = false;
        if (_bottleAnchor != null)
            RegisterRecipeItem(bottle, _bottleAnchor, false);
        m_ItemPositionner.Live?.DisplaySingleItem(bottle);
        bottle.RegisterObserver(this);
    }

    void HideBottle()
    {
        if (_selectedSyrup is not { IsDestroyed: false } bottle)
            return;
        m_ItemPositionner.Live?.HideSingleItem(bottle);
        bottle.IsActive = false;
        // The selection is given up at once, but the object lives on until its HIDDEN notification
        // reaches UnloadBottle.
        _selectedSyrup = null;
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (subject is not SyrupBottleIngredientObject bottle)
            return;
        if (argument is TappableIngredientObject.eTappableIngredientAction.AllIngredientTapped)
            AddDrizzle();
        else if (argument is RecipeItem.eItemState.HIDDEN)
            UnloadBottle(bottle);
        else if (argument is RecipeItem.eItemState.DISPLAYED)
            bottle.IsActive = true;
    }

    /// <summary>
    /// Works on the bottle that sent the notification, not on _selectedSyrup, which by then is null
    /// or already the next bottle.
    /// </summary>
    void UnloadBottle(SyrupBottleIngredientObject bottle)
    {
        bottle.UnregisterObserver(this);
        UnregisterRecipeItem(bottle);
        Destroy(bottle.Owner);
    }

    // ---- the drizzle ----

    void AddDrizzle()
    {
        // Without a selected bottle nothing is booked, so a step finished with no flavour chosen
        // adds no syrup.
        if (_selectedSyrup is not { IsDestroyed: false } bottle)
            return;
        if (_sfxs.Length > 0)
            AudioManager.Instance?.PlaySFX(_sfxs[Random.Range(0, _sfxs.Length)]);
        // Booked twice, in the recipe and in the step's own items; ForgetSyrup reads the second to
        // know what to take out of the first.
        RecipeManager.Instance.AddIngredientToRecipe(bottle.IngredientType, 1, BakingEnums.eIngredientUnit.UNIT, false);
        AddItem(bottle.IngredientType, 1);
        if (_syrupHandler == null)
            return;
        // Detaching first keeps the callback attached once, even if the drizzle is started again
        // before the animation ends.
        _syrupHandler.AnimationDone -= OnSyrupAnimationDone;
        _syrupHandler.AnimationDone += OnSyrupAnimationDone;
        _syrupHandler.Set(bottle.IngredientType);
    }

    /// <summary>
    /// The step's items name the flavours to remove, so they are cleared last. One unit of each
    /// goes, matching the one that AddDrizzle puts in.
    /// </summary>
    void ForgetSyrup()
    {
        if (m_RecipeStep is not null)
            foreach (string flavour in m_RecipeStep.AddedItems.Keys)
                RecipeManager.Instance.RemoveIngredientFromRecipe(flavour, 1);
        ClearAddedItems();
    }

    void OnSyrupAnimationDone(SyrupHandler syrup)
    {
        syrup.AnimationDone -= OnSyrupAnimationDone;
        HideBottle();
    }

    /// <summary>A syrup that was chosen is there, though nobody has pressed it out.</summary>
    protected override void OnStepFinish()
    {
        // An empty list means that nothing was poured, so a chosen bottle is booked now, before
        // the base finishes the step. Syrup already poured is not added a second time.
        if (m_RecipeStep!.AddedItems.Count == 0)
            AddDrizzle();
        base.OnStepFinish();
    }

    protected override void Reset()
    {
        // Looks the dish up again so that the handler cleared next is that of the present dish;
        // without a dish the earlier references stay.
        FindDish();
        _syrupHandler.Live?.Clear();
        ForgetSyrup();
        base.Reset();
    }
}

public class AddSyrupStepView : AddSyrupStepView<AddSyrupRecipeStep>;
