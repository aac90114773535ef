namespace Corvel.QZB;

/// <summary>The fillings of the sandwich, and the bread below them.</summary>
public class SandwichContentController : BowlContentController
{
    public const string BREAD_SELECTION_STEP_NICKNAME = "BreadSelection";
    public const string LAYER_PATH = "SpecialIngredient/IngredientLayer/Sandwich";

    public IngredientLayerController? m_IngredientLayerController;
    public Transform? m_BottomBreadAnchor;

    public Transform? IngredientLayer => m_IngredientLayerController.Live?.Transform;

    protected override void OnStart()
    {
        base.OnStart();
        ResetLayers();
        if (
            RecipeManager.Instance.Recipe?.GetRecipeStep(BREAD_SELECTION_STEP_NICKNAME)
                is AddToAnchorsRecipeStep { AddedItems.Count: > 0 } step
            && LoadItemFromAddToAnchorsStep(step, step.AddedItems.GetAt(0).Key) is { } bread
        )
            AddItemToBreadAnchor(bread is Component part ? part.Owner : bread as SceneObject);
    }

    public static object? LoadItemFromAddToAnchorsStep(AddToAnchorsRecipeStep? step, string itemName) =>
        step is null || string.IsNullOrEmpty(itemName)
            ? null
            : RecipeAssetsLoader.LoadAssetItem(step.ItemType ?? typeof(RecipeItem), itemName, step.ItemPrefabPath);

    public void AddItemToBreadAnchor(SceneObject? item)
    {
        if (item == null || m_BottomBreadAnchor == null)
            return;
        var scale = item.Transform.LocalScale;
        item.MoveUnder(m_BottomBreadAnchor.Owner, keepWorld: false);
        item.Transform.PlaceLocally(default, Quaternion.Identity);
        item.Transform.LocalScale = scale;
    }

    protected override void PositionSpecialIngredient(SpecialIngredient specialIngredient) { } // the stack does

    protected override SpecialIngredient? LoadSpecialIngredient(string ingredientType) =>
        RecipeAssetsLoader.LoadAssetItem<SpecialIngredient>(ingredientType, LAYER_PATH);

    protected override void OnSpecialIngredientAdded(SpecialIngredient specialIngredient)
    {
        base.OnSpecialIngredientAdded(specialIngredient);
        m_IngredientLayerController.Live?.OnSpecialIngredientAdded(specialIngredient);
    }

    protected override void OnSpecialIngredientRemoved(SpecialIngredient specialIngredient)
    {
        base.OnSpecialIngredientRemoved(specialIngredient);
        m_IngredientLayerController.Live?.OnSpecialIngredientRemoved(specialIngredient);
    }

    public void AddSpecialIngredientById(string id)
    {
        if (LoadSpecialIngredient(id) is { } layer)
            AddSpecialIngredientObject(id, layer);
    }

    public virtual void ResetLayers() => m_IngredientLayerController.Live?.ShowLayers();

    public void HideLayers(float ratio) => m_IngredientLayerController.Live?.HideLayers(ratio);
}
