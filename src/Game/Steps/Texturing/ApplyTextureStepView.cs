namespace Corvel.QZB.Steps.ApplyTexture;

/// <summary>The child dresses the dish in patterns until one pleases it.</summary>
public class ApplyTextureStepView<T> : RecipeStepView<T>, IBakingTrayListener
    where T : ApplyTextureRecipeStep
{
    static readonly Vector3 s_bounce = new(0.0125f, 0.0125f, 0);
    const float BounceSeconds = 0.5f;

    string _textureId = "";
    Texture? _texture;
    Dessert? _dish;
    TextureApplier? _applier;

    protected override void LoadStep()
    {
        base.LoadStep();
        _dish = RecipeManager.Instance.DessertsInRecipe?.GetValueOrDefault(m_RecipeStep!.RecipeStepDessert()) as Dessert;
        if (_dish != null && SceneSetup is ApplyTextureSceneSetup { ItemAnchor: { } place })
            RegisterRecipeItem(_dish, place);
    }

    protected override void OnStepStarted()
    {
        base.OnStepStarted();
        ShowNextButton();
        OfferTray();
    }

    public void OnItemTouchTap(ItemContainer container)
    {
        if (container.ItemID is not { } item || item == _textureId)
            return;
        _textureId = item;
        LoadTexture(item);
        ApplyTexture();
    }

    public void OnItemTouchDrag(ItemContainer container) { }

    public void OnItemTouchDrop(ItemContainer container) => OnItemTouchTap(container);

    void LoadTexture(string itemId)
    {
        string path = m_RecipeStep!.TexturesPath + itemId;
        _texture = Assets.ByPath<Texture>(path);
        if (_texture is null)
            Log.Error($"Failed to load texture at path {path}.", Owner);
    }

    void ApplyTexture()
    {
        if (_texture is null)
        {
            Log.Error("No loaded texture to apply.", Owner);
            return;
        }
        if (_applier == null)
            _applier = _dish?.GetInChildren<TextureApplier>(true); // the dish may have got it since the step began
        if (_applier == null)
        {
            Log.Error("No texture applier found.", Owner);
            return;
        }
        if (m_RecipeStep!.BounceOnTextureSwap)
        {
            Tweens.Kill(_applier.Transform, true);
            Tweens.PunchScale(_applier.Transform, s_bounce, BounceSeconds).With(_applier.Transform);
        }
        _applier.Apply(_texture);
    }
}

public class ApplyTextureStepView : ApplyTextureStepView<ApplyTextureRecipeStep>;
