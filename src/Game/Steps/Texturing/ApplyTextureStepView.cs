/*
 * Puts the pattern of a tapped or dropped tray item on the dish. The item's id, joined to the
 * recipe's folder, gives the texture, which goes to the TextureApplier beneath the dish. LoadStep
 * has to set the dish first, since OnStepStarted and each tap look for the applier through it.
 */
namespace Corvel.QZB.Steps.ApplyTexture;

/// <summary>The child dresses the dish in patterns until one pleases it.</summary>
public class ApplyTextureStepView<T> : RecipeStepView<T>, IBakingTrayListener
    where T : ApplyTextureRecipeStep
{
    static readonly Vector3 s_bounce = new(0.0125f, 0.0125f, 0);
    const float BounceSeconds = 0.5f;

    string _textureId = "";
    Dessert? _dish;

    protected override void LoadStep()
    {
        base.LoadStep();
        _dish = DishOfStep as Dessert;
        if (_dish != null && SceneSetup is ApplyTextureSceneSetup { ItemAnchor: { } place })
            RegisterRecipeItem(_dish, place);
    }

    protected override void OnStepStarted()
    {
        base.OnStepStarted();
        ShowNextButton();
        OfferTray();
        // Dress, not Apply, leaves IsChosen false, so this first pattern does not pass for the
        // child's choice. A choice that still stands is left alone.
        if (FindApplier() is { IsChosen: false } applier && FirstPattern is { } first && LoadTexture(first) is { } texture)
            applier.Dress(texture);
    }

    /// <summary>Who takes none gets this one.</summary>
    string? FirstPattern => m_RecipeStep!.TrayData?.ScrollDatas.Values is [{ ScrollItems: [var first, ..] }, ..] ? first.m_ItemId : null;

    public void OnItemTouchTap(ItemContainer container)
    {
        if (container.ItemID is not { } item || item == _textureId)
            return;
        // Noted before loading, so a pattern that fails to load is not tried again until another
        // item has been tapped.
        _textureId = item;
        if (LoadTexture(item) is { } texture)
            ApplyTexture(texture);
    }

    public void OnItemTouchDrag(ItemContainer container) { }

    public bool OnItemTouchDrop(ItemContainer container)
    {
        // A drop counts as a tap, so dropping the pattern chosen last changes nothing.
        OnItemTouchTap(container);
        return false;
    }

    Texture? LoadTexture(string itemId)
    {
        string path = m_RecipeStep!.TexturesPath + itemId;
        var texture = Assets.ByPath<Texture>(path);
        if (texture is null)
            Log.Error($"Failed to load texture at path {path}.", Owner);
        return texture;
    }

    /// <summary>The dish may have got it since the step began.</summary>
    TextureApplier? FindApplier() => _dish?.GetInChildren<TextureApplier>(true);

    void ApplyTexture(Texture texture)
    {
        if (FindApplier() is not { } applier)
        {
            Log.Error("No texture applier found.", Owner);
            return;
        }
        if (m_RecipeStep!.BounceOnTextureSwap)
        {
            // Ends a bounce still running here, so quick taps do not pile one on another.
            Tweens.Kill(applier.Transform, true);
            Tweens.PunchScale(applier.Transform, s_bounce, BounceSeconds).With(applier.Transform);
        }
        applier.Apply(texture);
    }
}

public class ApplyTextureStepView : ApplyTextureStepView<ApplyTextureRecipeStep>;
