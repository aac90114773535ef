/*
 * Keeps the amounts in a bowl in two dictionaries, one for ingredients and one for food colouring,
 * and derives fullness and tint from them. What is added passes through Add, which counts it,
 * tells BowlContentController and ends in UpdateAverageTint; that hands the shares and the colour
 * on to be shown. CopyContentFrom refills the bowl from another by the same path. Pieces of
 * special ingredients lie with the content controller and are not counted here.
 */
namespace Corvel.QZB;

/// <summary>Counts what is in it, and from that knows how full it is and what colour it has.</summary>
public class Bowl : GenericBowl, ITinted
{
    public const float FOOD_COLORING_NB_MAXIMUM_DROPS = 3;
    public const float FOOD_COLORING_BOWL_RATIO = 0.8f;
    /// <summary>
    /// What is left below this after taking some out counts as nothing.
    /// </summary>
    public const float QUANTITY_THRESHOLD = 0.001f;
    const float SpreadTime = 0.5f;

    public Transform? m_AddIngredientAnchor;
    public BoxShape? m_DraggingZone;

    [Authored]
    BoxShape? m_TopEdgeDraggingZone;

    protected readonly OrderedDictionary<string, float> m_CurrentIngredientsInBowl = [];
    protected readonly OrderedDictionary<string, float> m_FoodColoring = [];
    public bool m_ShowSpecialIngredientsAfterCopyOrTransfer;
    public bool m_UpdateTintOnStart = true;

    Color _shownTint;
    Color _tintBefore;
    /// <summary>
    /// How far the last drop has spread, from 0 to 1; at 1 the true tint is shown.
    /// </summary>
    float _spread = 1;
    Tween? _spreading;

    public BoxShape? TopEdgeDraggingZone => m_TopEdgeDraggingZone;

    /// <summary>Millilitres of each kind.</summary>
    public OrderedDictionary<string, float> CurrentIngredientsInBowl => m_CurrentIngredientsInBowl;

    /// <summary>Drops of each colour.</summary>
    public OrderedDictionary<string, float> FoodColoringIngredients => m_FoodColoring;
    public Transform? TransferAnchor => BowlContentController?.TransferAnchor;

    public override bool IsTransfering
    {
        get => base.IsTransfering;
        set
        {
            base.IsTransfering = value;
            BowlContentController?.OnTransfer(value);
        }
    }

    protected override void OnStart()
    {
        base.OnStart();
        if (m_UpdateTintOnStart)
            UpdateAverageTint();
        // Mixing changes which pieces count towards the tint, so it is worked out again each time;
        // OnDestroyed takes the handler off.
        BowlContentController?.Mixing += UpdateAverageTint;
    }

    protected override void OnDestroyed()
    {
        m_BowlContentController.Live?.Mixing -= UpdateAverageTint;
        base.OnDestroyed();
        m_CurrentIngredientsInBowl.Clear();
        m_FoodColoring.Clear();
    }

    // ---- what comes in ----

    static BakingEnums.eIngredientUnit UnitOf(string type) =>
        RecipeManager.Instance.CurrentRecipeIngredients.TryGetValue(type, out var entry)
            ? entry.QuantityUnit
            : BakingEnums.eIngredientUnit.ML;

    /// <summary>
    /// A transferred quantity is in millilitres already; any other is in the recipe's unit and gets
    /// converted. A negative one takes out.
    /// </summary>
    public virtual void AddIngredient(string ingredientType, float quantity, bool isTransfer) =>
        Add(m_CurrentIngredientsInBowl, ingredientType, quantity, isTransfer);

    public virtual void AddFoodColoring(string ingredientName, float quantity) => Add(m_FoodColoring, ingredientName, quantity, false);

    void Add(OrderedDictionary<string, float> into, string type, float quantity, bool isTransfer)
    {
        // A type that is not among the known ingredients changes nothing.
        if (!RecipeManager.Ingredients.TryGetValue(type, out var ingredient))
            return;
        // Counted first, because the powder's share below is read from the new amount.
        AddIngredientToBowl(type, quantity, UnitOf(type), into, isTransfer);
        BowlContentController?.OnIngredientAdded(ingredient, quantity, isTransfer);
        // In a transfer only powder that leaves is reported here, not powder that arrives.
        if (ingredient.IngredientCategory == BakingEnums.eIngredientCategory.POWDER && (!isTransfer || quantity < 0))
            BowlContentController?.CurrentBowlContent?.OnPowderPoured(
                ingredient,
                ShareOfFull(into.GetValueOrDefault(type), BakingEnums.eIngredientCategory.POWDER)
            );
        UpdateAverageTint();
    }

    protected virtual void AddIngredientToBowl(
        string ingredientType,
        float quantity,
        BakingEnums.eIngredientUnit unitType,
        OrderedDictionary<string, float> ingredientDictionary,
        bool isTransfer
    )
    {
        float now =
            ingredientDictionary.GetValueOrDefault(ingredientType)
            + (isTransfer ? quantity : BakingUtils.ConvertToMillimiters(ingredientType, quantity, unitType));
        ingredientDictionary[ingredientType] = now;
        // Taking 49.9995 from 50 leaves 0.0005, which is dropped, whereas adding 0.0005 to an
        // empty bowl is kept. Zero or less is dropped in either case, so no entry stays at or
        // below 0.
        if (now > 0 && (quantity >= 0 || now >= QUANTITY_THRESHOLD))
            return;
        ingredientDictionary.Remove(ingredientType);
        OnIngredientRemoved(ingredientType);
    }

    protected virtual void OnIngredientRemoved(string ingredientType) { }

    /// <summary>
    /// Takes the drops back from the recipe as well, which has to happen while they are still
    /// listed.
    /// </summary>
    public virtual void ClearFoodColoring()
    {
        foreach (var (type, quantity) in m_FoodColoring)
            RecipeManager.Instance.AddIngredientToRecipe(type, -quantity, BakingEnums.eIngredientUnit.DROP, false);
        m_FoodColoring.Clear();
        UpdateAverageTint();
    }

    /// <summary>Only its pieces: the amount is counted elsewhere.</summary>
    public virtual void AddSpecialIngredient(string ingredientType, float quantity, bool isTransfer)
    {
        if (
            RecipeManager.Ingredients.TryGetValue(ingredientType, out var ingredient)
            && ingredient.IngredientCategory is BakingEnums.eIngredientCategory.SOLID or BakingEnums.eIngredientCategory.OTHER
        )
            BowlContentController?.OnIngredientAdded(ingredient, quantity, false);
    }

    public virtual void ResetMixingIngredient(string ingredientType)
    {
        BowlContentController?.ResetSpecialIngredient(ingredientType);
        UpdateAverageTint();
    }

    // ---- how full, which colour ----

    public virtual float GetCategoryCurrentQuantity(BakingEnums.eIngredientCategory category) =>
        BakingUtils.GetQuantity(m_CurrentIngredientsInBowl, category);

    public virtual float GetRatio(BakingEnums.eIngredientCategory category) => ShareOfFull(GetCategoryCurrentQuantity(category), category);

    /// <summary>
    /// The amount against what the recipe expects of the category: 150 of 200 gives 0.75, and 300
    /// still gives 1. If the recipe expects none, the share is 0, which avoids dividing by zero.
    /// </summary>
    static float ShareOfFull(float quantity, BakingEnums.eIngredientCategory category) =>
        RecipeManager.Instance.GetRecipeCategoryMaxQuantity(category) is var expected && expected == 0
            ? 0
            : Numbers.Clamp01(quantity / expected);

    public virtual Color GetAverageTint()
    {
        var tint = BakingUtils.GetAverageTint(m_CurrentIngredientsInBowl, BowlContentController?.MixedPieces);
        if (m_FoodColoring.Count == 0)
            return tint;
        float drops = BakingUtils.GetQuantity(m_FoodColoring, BakingEnums.eIngredientCategory.LIQUID);
        // The colouring covers the tint by its amount: 1 gives 1 / 3 * 0.8, about 0.27, and 3
        // gives 0.8, so some of the dough's own colour still shows.
        return Color.Lerp(
            tint,
            BakingUtils.GetAverageTint(m_FoodColoring),
            Numbers.Clamp01(drops / FOOD_COLORING_NB_MAXIMUM_DROPS * FOOD_COLORING_BOWL_RATIO)
        );
    }

    /// <summary>
    /// Each change of the content has to end here, or the bowl goes on showing the old level and
    /// colour.
    /// </summary>
    public virtual void UpdateAverageTint()
    {
        float liquid = GetRatio(BakingEnums.eIngredientCategory.LIQUID);
        _shownTint = _spread < 1 ? Color.Lerp(_tintBefore, GetAverageTint(), _spread) : GetAverageTint();
        // Powder gets only a share of the room the liquid leaves: with liquid at 0.6 and powder at
        // 0.5 it is 0.4 * 0.5 = 0.2, so together they do not pass 1.
        BowlContentController?.UpdateContentAverageTint(
            liquid,
            (1 - liquid) * GetRatio(BakingEnums.eIngredientCategory.POWDER),
            _shownTint
        );
    }

    /// <summary>A drop needs a moment to spread: the colour that is seen now goes slowly.</summary>
    public void LetDropSpread()
    {
        // Call this before the drop is added: adding it updates the shown tint at once, and the
        // start colour would then be the new one. The old tween has to end first, or two would
        // write the same share; as the start is the colour now seen, a second drop halfway causes
        // no jump.
        _spreading?.Kill();
        (_tintBefore, _spread) = (_shownTint, 0);
        _spreading = Tweens.Value(0, 1, SpreadTime, SetSpread, this).Ease(Ease.InOutQuad);
    }

    void SetSpread(float share)
    {
        _spread = share;
        // The goal is worked out anew at each step, so something added meanwhile is blended in
        // too.
        UpdateAverageTint();
    }

    // ---- copies ----

    public override void Copy()
    {
        base.Copy();
        // A copy made from something other than a bowl keeps its content as it is.
        if (MadeFrom is Bowl from)
            CopyContentFrom(from);
    }

    /// <summary>
    /// The other bowl must not be this one, since the content is cleared before anything is read.
    /// </summary>
    public virtual void CopyContentFrom(Bowl fromBowl)
    {
        ClearBowlContent();
        foreach (var (type, quantity) in fromBowl.FoodColoringIngredients)
            AddFoodColoring(type, quantity);
        foreach (var (type, quantity) in fromBowl.CurrentIngredientsInBowl)
            AddIngredient(type, quantity, true);
        // The first piece decides for all of its kind, and a kind without pieces is passed over.
        // Their amounts came with the ingredients above, so only the pieces are added.
        foreach (var (type, pieces) in fromBowl.BowlContentController?.SpecialIngredients ?? [])
            if (pieces is [{ CanTransferBowls: true }, ..])
                AddSpecialIngredient(type, pieces.Count, true);
        if (m_ShowSpecialIngredientsAfterCopyOrTransfer)
            ShowSpecialIngredients();
        SettleContent();
    }

    /// <summary>After it was filled or emptied at once.</summary>
    public void SettleContent()
    {
        foreach (var volume in GetAllInChildren<Volume>(true))
            volume.Settle();
    }

    /// <summary>
    /// Empties the bowl alone; unlike ClearFoodColoring it makes no call to take anything back from
    /// the recipe.
    /// </summary>
    public void ClearBowlContent()
    {
        BowlContentController?.ClearSpecialIngredients();
        m_CurrentIngredientsInBowl.Clear();
        m_FoodColoring.Clear();
        UpdateAverageTint();
    }

    public virtual void ShowSpecialIngredients() => EnableSpecialIngredientRenderer(true);

    public virtual void HideSpecialIngredients() => EnableSpecialIngredientRenderer(false);

    /// <summary>
    /// Switches only the painters, also those on inactive objects, so the pieces stay in the bowl
    /// and keep their place while hidden.
    /// </summary>
    void EnableSpecialIngredientRenderer(bool enable)
    {
        foreach (var (_, pieces) in BowlContentController?.SpecialIngredients ?? [])
        foreach (var piece in pieces)
        foreach (var painter in piece.GetAllInChildren<MeshPainter>(true))
            painter.Enabled = enable;
    }

    // ---- the step ----

    public override void OnStepChange()
    {
        base.OnStepChange();
        BowlTransferController?.GetReadyToExit();
        // Goes through the property, so the content controller also hears that the transfer is
        // over.
        IsTransfering = false;
    }

    /// <summary>
    /// A bowl without a transfer controller has only its own flag to wait for.
    /// </summary>
    public override bool IsReadyToExit() => !IsTransfering && (BowlTransferController?.IsReadyToExit() ?? true);

    public override void Reset()
    {
        base.Reset();
        BowlContentController?.Reset();
    }
}
