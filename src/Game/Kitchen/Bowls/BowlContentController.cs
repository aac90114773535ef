namespace Corvel.QZB;

/// <summary>Turns a bowl's numbers into what the child sees: contents that fill, pieces that lie in them.</summary>
public class BowlContentController : Component
{
    const string SimmeringTag = "Simmering";

    public List<BowlContent> m_BowlContents = [];
    protected int m_CurrentSubContainerIndex;
    readonly Dictionary<string, List<SpecialIngredient>> m_SpecialIngredients = [];
    readonly Dictionary<string, IReadOnlyList<IMixedIngredient>> _mixedPieces = []; // the same lists, as the average colour wants them
    public string m_LayerPath = "";

    [Authored]
    Transform? _specialIngredientAnchor;

    public float m_NewIngredientZDifference = -0.1f;
    protected SpecialIngredient? m_PreviouslyAddedSpecialIngredient;
    ISpecialIngredientLoader? _specialIngredientLoader;
    public SoundClip? m_SimmeringSFXLoop;
    public event Action? Mixing;

    public int SubContainerIndex
    {
        get => m_CurrentSubContainerIndex;
        set => m_CurrentSubContainerIndex = value < 0 || value >= m_BowlContents.Count ? 0 : value;
    }

    /// <summary>Its type may only be one that a bowl lacks: a bowl without contents is empty for good.</summary>
    public BowlContent? CurrentBowlContent =>
        m_BowlContents.Count == 0 ? null : m_BowlContents[Math.Min(m_CurrentSubContainerIndex, m_BowlContents.Count - 1)];
    public Transform? TransferAnchor => CurrentBowlContent?.TransferAnchor;
    public Dictionary<string, List<SpecialIngredient>> SpecialIngredients => m_SpecialIngredients;
    internal IReadOnlyDictionary<string, IReadOnlyList<IMixedIngredient>> MixedPieces => _mixedPieces;

    protected override void OnStart() => _specialIngredientLoader = Get<ISpecialIngredientLoader>();

    protected override void OnDestroyed()
    {
        foreach (var (_, pieces) in m_SpecialIngredients)
        foreach (var piece in pieces)
            Destroy(piece);
        m_SpecialIngredients.Clear();
        _mixedPieces.Clear();
        m_BowlContents = [];
    }

    public virtual void OnIngredientAdded(Ingredient ingredient, float quantity, bool isTransfer)
    {
        if (!isTransfer && ShouldTryAddingSpecialIngredient(ingredient))
            for (int n = (int)MathF.Abs(quantity); n > 0; n--)
                if (quantity > 0)
                    AddSpecialIngredient(ingredient);
                else
                    RemoveSpecialIngredient(ingredient.IngredientType);
        if (ingredient.IngredientCategory == BakingEnums.eIngredientCategory.LIQUID)
            PlaySimmeringSFXLoop();
    }

    protected virtual bool ShouldTryAddingSpecialIngredient(Ingredient ingredient) =>
        ingredient.IngredientCategory is BakingEnums.eIngredientCategory.SOLID or BakingEnums.eIngredientCategory.OTHER;

    protected virtual void AddSpecialIngredient(Ingredient ingredient)
    {
        if (LoadSpecialIngredient(ingredient.IngredientType) is not { } piece)
            return;
        PositionSpecialIngredient(piece);
        AddSpecialIngredientObject(ingredient.IngredientType, piece);
    }

    protected virtual SpecialIngredient? LoadSpecialIngredient(string ingredientType)
    {
        if (_specialIngredientLoader is not null)
            return _specialIngredientLoader.LoadIngredient(ingredientType);
        // Many ingredients leave no piece behind: that is no fault.
        return m_LayerPath.Length > 0 && RecipeAssetsLoader.Has(ingredientType, m_LayerPath)
            ? RecipeAssetsLoader.LoadAssetItem<SpecialIngredient>(ingredientType, m_LayerPath)
            : null;
    }

    public virtual Transform PlaceOfPieces => _specialIngredientAnchor == null ? Transform : _specialIngredientAnchor;

    /// <summary>Each lies a little before the last one.</summary>
    protected virtual void PositionSpecialIngredient(SpecialIngredient specialIngredient)
    {
        var place = specialIngredient.Transform;
        specialIngredient.Owner.MoveUnder(PlaceOfPieces.Owner, keepWorld: false);
        place.LocalPosition = new Vector3(
            0,
            0,
            m_PreviouslyAddedSpecialIngredient == null
                ? 0
                : m_PreviouslyAddedSpecialIngredient.Transform.LocalPosition.Z + m_NewIngredientZDifference
        );
        place.LocalEuler = default;
        place.LocalScale = Vector3.One;
        m_PreviouslyAddedSpecialIngredient = specialIngredient;
    }

    protected virtual void AddSpecialIngredientObject(string key, SpecialIngredient specialIngredient)
    {
        if (!m_SpecialIngredients.TryGetValue(key, out var pieces))
            _mixedPieces[key] = m_SpecialIngredients[key] = pieces = [];
        if (!pieces.Contains(specialIngredient))
            pieces.Add(specialIngredient);
        OnSpecialIngredientAdded(specialIngredient);
    }

    protected virtual void OnSpecialIngredientAdded(SpecialIngredient specialIngredient)
    {
        specialIngredient.Initialize();
        CurrentBowlContent?.OnSpecialIngredientAdded(specialIngredient);
    }

    protected virtual void OnSpecialIngredientRemoved(SpecialIngredient specialIngredient) =>
        CurrentBowlContent?.OnSpecialIngredientRemoved(specialIngredient);

    protected virtual void RemoveSpecialIngredient(string ingredientType)
    {
        if (RemoveSpecialIngredientObject(ingredientType) is not { } piece)
            return;
        OnSpecialIngredientRemoved(piece);
        piece.OnRemove();
        Destroy(piece.Owner);
    }

    /// <summary>The last one in is the first one out.</summary>
    protected virtual SpecialIngredient? RemoveSpecialIngredientObject(string ingredientType)
    {
        if (!m_SpecialIngredients.TryGetValue(ingredientType, out var pieces) || pieces.Count == 0)
            return null;
        var piece = pieces[^1];
        pieces.RemoveAt(pieces.Count - 1);
        if (pieces.Count == 0)
        {
            m_SpecialIngredients.Remove(ingredientType);
            _mixedPieces.Remove(ingredientType);
        }
        return piece;
    }

    public virtual void ClearSpecialIngredients()
    {
        foreach (string type in m_SpecialIngredients.Keys.ToArray())
            while (m_SpecialIngredients.ContainsKey(type))
                RemoveSpecialIngredient(type);
        m_SpecialIngredients.Clear();
        _mixedPieces.Clear();
    }

    public virtual SpecialIngredient? GetLastAddedSpecialIngredient(string type) =>
        m_SpecialIngredients.GetValueOrDefault(type) is [.., var last] ? last : null;

    /// <summary>Of its newest piece, without what only bites show.</summary>
    public List<CorvelSprite> PicturesOf(string type) =>
        GetLastAddedSpecialIngredient(type)
            ?.GetAllInChildren<CorvelSprite>()
            .FindAll(static picture => picture.Owner.Layer != Layers.ByName(SaveDessertManager.FoodInside))
        ?? [];

    protected virtual List<SpecialIngredient> GetSpecialIngredients() => [.. m_SpecialIngredients.Values.SelectMany(p => p)];

    public virtual void ResetSpecialIngredient(string ingredientType)
    {
        foreach (var piece in m_SpecialIngredients.GetValueOrDefault(ingredientType) ?? [])
            piece.Reset();
    }

    public virtual void ResetSpecialIngredientsFromPreviousStep()
    {
        if (RecipeManager.Instance.GetPreviousRecipeStep() is not { } step)
        {
            Log.Error("*** BowlContentController: Previous step is null. If testing it's normal.");
            return;
        }
        foreach (var (type, _) in step.AddedItems)
        foreach (var piece in GetSpecialIngredients())
            if (piece.m_ID == type)
                ResetSpecialIngredient(piece.m_ID);
    }

    public virtual bool ContainsMeltingIngredientUnmelt()
    {
        foreach (var (_, pieces) in m_SpecialIngredients)
        foreach (var piece in pieces)
            if (piece.IsStillToMelt)
                return true;
        return false;
    }

    public virtual void OnMixingAction(float ratio)
    {
        foreach (var (_, pieces) in m_SpecialIngredients)
        foreach (var piece in pieces)
            piece.Live?.OnMixed(ratio);
        Mixing?.Invoke();
        CurrentBowlContent?.OnMixingAction(ratio);
        StopSimmeringSFXLoop();
    }

    public void PlaySimmeringSFXLoop() => this.StartLoop(SimmeringTag, m_SimmeringSFXLoop);

    public void StopSimmeringSFXLoop() => this.StopLoop(SimmeringTag, fadeOut: true);

    /// <summary>The places fill one after the other, each with its own part of the liquid.</summary>
    public virtual void UpdateContentAverageTint(float liquidRatio, float solidRatio, Color averageTint)
    {
        float count = m_BowlContents.Count;
        if (count > 0)
            CurrentBowlContent!.UpdateContentAverageTint(
                (liquidRatio - m_CurrentSubContainerIndex / count) * count,
                solidRatio,
                averageTint
            );
    }

    public virtual void OnTransfer(bool isTransferEnabled) => CurrentBowlContent?.EnableTransfer(isTransferEnabled);

    public virtual void Reset()
    {
        foreach (var content in m_BowlContents)
            content.Reset();
    }

    /// <summary>Where a stream ends in sight; without it its own length counts.</summary>
    public virtual float? LandingHeight => CurrentBowlContent?.LandingHeight;

    public virtual Vector3 GetBottomPosition() => CurrentBowlContent?.GetBottomPosition() ?? default;

    public virtual float GetBowlMinWidth() => CurrentBowlContent?.GetBowlMinWidth() ?? 0;
}
