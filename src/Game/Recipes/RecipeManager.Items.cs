using System.Collections;
using System.Diagnostics.CodeAnalysis;
using Corvel.Json;
using Corvel.QZB.Recipes;

namespace Corvel.QZB;

public sealed partial class RecipeManager
{
    readonly Hashtable m_SavedItems = [];
    readonly Dictionary<BakingEnums.eComponentTypes, Dictionary<string, RecipeItem>> m_PersistentItems = [];
    readonly Dictionary<RecipeStep, Dictionary<string, object>> _statesAtStepStart = [];
    readonly Dictionary<RecipeStep, RecipeIngredient[]> _amountsAtStepStart = [];
    readonly HashSet<RecipeAction> _updatesDone = [];
    RecipeItem? _lunch;
    RecipeItem? _handedOn;
    (RecipeItem Dish, Box? SeenAt) _handedBack;

    Dictionary<string, RecipeItem>? ItemsOf(BakingEnums.eComponentTypes type) => m_PersistentItems.GetValueOrDefault(type);

    Dictionary<string, RecipeItem> RoomFor(BakingEnums.eComponentTypes type)
    {
        if (!m_PersistentItems.TryGetValue(type, out var items))
            m_PersistentItems[type] = items = [];
        return items;
    }

    public Dictionary<string, RecipeItem>? BowlsInRecipe => ItemsOf(BakingEnums.eComponentTypes.BOWL);
    public Dictionary<string, RecipeItem>? DessertsInRecipe => ItemsOf(BakingEnums.eComponentTypes.DESSERT);
    public Dictionary<string, RecipeItem>? ToolsInRecipe => ItemsOf(BakingEnums.eComponentTypes.APPLIANCE_TOOL);
    public Dictionary<string, RecipeItem>? CustomRecipeItemsInRecipe => ItemsOf(BakingEnums.eComponentTypes.RECIPE_ITEM);
    public Dictionary<string, RecipeItem>? PersistantIngredients => ItemsOf(BakingEnums.eComponentTypes.INGREDIENT);

    public RecipeItem? GetRecipeItem(string itemID)
    {
        foreach (var (_, items) in m_PersistentItems)
            if (items.TryGetValue(itemID, out var item))
                return item;
        return LoadStepPersistantObject(itemID);
    }

    public M? GetRecipeItem<M>(string itemId, BakingEnums.eComponentTypes itemType)
        where M : class => ItemsOf(itemType)?.GetValueOrDefault(itemId) as M;

    public RecipeItem? GetRecipeItemFromCurrentStep(string tag) =>
        GetCurrentRecipeStep()?.RetrieveComponentIDByTag(tag) is { Length: > 0 } id ? GetRecipeItem(id) : null;

    public List<RecipeItem> GetRecipeItemsFromCurrentStep(string tag) =>
        GetRecipeItems(GetCurrentRecipeStep()?.RetrieveComponentsIDByTag(tag) ?? []);

    /// <summary>Takes the names that it finds out of the list; makes things only when none of them exists.</summary>
    public List<RecipeItem> GetRecipeItems(List<string> itemIDs)
    {
        List<RecipeItem> found = [];
        foreach (var (_, items) in m_PersistentItems)
        foreach (var (name, item) in items)
            if (itemIDs.Remove(name))
                found.Add(item);
        if (found.Count == 0)
            foreach (string id in itemIDs)
                if (LoadStepPersistantObject(id) is { } item)
                    found.Add(item);
        return found;
    }

    public void LoadStepPersistantObject()
    {
        foreach (string name in GetCurrentRecipeStep()?.StepComponents.Keys.ToArray() ?? [])
            LoadStepPersistantObject(name);
    }

    public RecipeItem? LoadStepPersistantObject(string componentName)
    {
        if (m_Recipe?.FindComponent(componentName) is not { } component)
            return null;
        var items = RoomFor(component.ComponentType);
        if (items.GetValueOrDefault(component.ID) is { IsDestroyed: false })
            return null;
        if (
            RecipeAssetsLoader.LoadAssetItem<RecipeItem>(
                component.PrefabName ?? "",
                BakingEnums.EnumToAssetName(component.ComponentType.ToString())
            )
            is not { } item
        )
            return null;
        (item.ItemID, item.CopyFromID) = (component.ID, component.CopyFrom);
        item.Owner.MoveUnder(Owner);
        item.Transform.Position = item.Transform.Position with { Z = 0 };
        item.Owner.Active = false;
        if (item is IRemembersState remembers)
        {
            foreach (var (_, states) in _statesAtStepStart)
                states.TryAdd(component.ID, remembers.State); // a child may go back to before it was there
            if (StatesNow?.GetValueOrDefault(component.ID) is { } state)
                remembers.State = state; // or to a step whose things were gone already
        }
        return items[component.ID] = item;
    }

    public void AddTool(string applianceName, ApplianceTool appliance)
    {
        if (RoomFor(BakingEnums.eComponentTypes.APPLIANCE_TOOL).TryAdd(applianceName, appliance))
            appliance.Owner.MoveUnder(Owner);
    }

    /// <summary>The bowl that the step names first, if it is there.</summary>
    public Bowl? BowlOf(RecipeStep? step) => BowlsInRecipe?.GetValueOrDefault(step?.RecipeStepBowl() ?? "") as Bowl;

    public bool TryGetCurrentStepBowl([NotNullWhen(true)] out Bowl? bowl)
    {
        bowl = BowlOf(GetCurrentRecipeStep());
        return bowl != null;
    }

    /// <summary>Later steps find a bowl that the child has chosen; other things are not kept.</summary>
    public void RegisterRecipeItem(string itemName, object? item)
    {
        if (item is GenericBowl bowl)
            RoomFor(BakingEnums.eComponentTypes.BOWL)[itemName] = bowl;
    }

    public void UnregisterRecipeItem(string itemName, object? item)
    {
        if (item is GenericBowl)
            BowlsInRecipe?.Remove(itemName);
    }

    /// <summary>Chosen in this step, used in the next.</summary>
    public void AddPersistantIngredient(string type, RecipeItem ingredient)
    {
        RoomFor(BakingEnums.eComponentTypes.INGREDIENT)[type] = ingredient;
        ingredient.Owner.MoveUnder(Owner);
    }

    /// <summary>A tool that another one has replaced is gone.</summary>
    public bool IsPersistentTool(string toolName) => ToolsInRecipe?.GetValueOrDefault(toolName) is { IsDestroyed: false };

    public ApplianceTool? GetTool(string toolName) =>
        IsPersistentTool(toolName)
            ? ToolsInRecipe![toolName] as ApplianceTool
            : RecipeAssetsLoader.LoadAssetItem<ApplianceTool>(toolName, "ApplianceTool");

    public void DestroyItem(RecipeItem recipeItem)
    {
        foreach (var (_, items) in m_PersistentItems)
            if (items.Any(i => i.Value.ItemID == recipeItem.ItemID))
                items.Remove(recipeItem.ItemID);
        Destroy(recipeItem.Owner);
    }

    /// <summary>A dish that is no photograph at lunch outlives its recipe.</summary>
    public void KeepForLunch(RecipeItem dish)
    {
        ForgetLunch();
        foreach (var (_, items) in m_PersistentItems)
            items.Remove(dish.ItemID);
        dish.Owner.MoveUnder(Owner);
        dish.Owner.Active = false;
        _lunch = dish;
    }

    public RecipeItem? TakeLunch()
    {
        var dish = _lunch.Live;
        _lunch = null;
        return dish;
    }

    void ForgetLunch()
    {
        if (TakeLunch() is { } old)
            Destroy(old.Owner);
    }

    /// <summary>A step's scene is gone, and with it whatever no later step names. A child who goes back still needs all of it.</summary>
    public void UnloadStepPersistentObjects(int index)
    {
        if (m_Recipe is not { } recipe || GetCurrentRecipeStep() is { } now && now.StepIndex < index)
            return;
        foreach (var (_, items) in m_PersistentItems)
        foreach (var (name, item) in items.ToArray())
        {
            if (recipe.FindComponent(item.ItemID) is not { } component || component.UnloadRecipeStepIndex != index)
                continue;
            Destroy(item.Live?.Owner); // a step may have used it up
            items.Remove(name);
        }
    }

    /// <summary>Before a scene goes: what a step has hung into it belongs to the recipe.</summary>
    public void TakeItemsBack(SceneObject scene)
    {
        foreach (var (_, items) in m_PersistentItems)
        foreach (var (_, item) in items)
            if (item != null && IsBelow(item.Owner, scene))
            {
                item.Owner.MoveUnder(Owner);
                if (item is ApplianceTool && m_Recipe?.FindComponent(item.ItemID) is null)
                    item.Owner.Active = false; // a knife comes back when there is something to cut
            }
    }

    static bool IsBelow(SceneObject part, SceneObject whole)
    {
        for (var above = part.Parent; above is not null; above = above.Parent)
            if (ReferenceEquals(above, whole))
                return true;
        return false;
    }

    /// <summary>A thing of a step's scene stays in sight until the next step goes on with it.</summary>
    public void HandOn(RecipeItem made)
    {
        _handedOn = made;
        made.Owner.MoveUnder(Owner);
        made.m_ItemState = RecipeItem.eItemState.DISPLAYED;
    }

    /// <summary>Where it is seen. From now on its new look stands for it.</summary>
    public Box? TakeOver()
    {
        if (_handedOn is not { IsDestroyed: false } made)
            return null;
        _handedOn = null;
        var seen = DishPlace.SeenBounds(made.Owner, withShadow: false);
        DestroyNow(made.Owner); // a frame later its place would be empty for one picture
        return seen;
    }

    /// <summary>The step before this one shows it otherwise, but lets it come from where it was seen last.</summary>
    public void HandBack(RecipeItem dish, Box? seenAt) => _handedBack = (dish, seenAt);

    public void TakeBack()
    {
        if (_handedBack is ({ IsDestroyed: false } dish, { } seenAt))
            DishPlace.Cover(seenAt, dish.Transform);
        _handedBack = default;
    }

    void UnloadItems()
    {
        TakeOver();
        foreach (var (_, items) in m_PersistentItems)
        foreach (var (_, item) in items)
            DestroyNow(item.Live?.Owner);
        m_PersistentItems.Clear();
        _statesAtStepStart.Clear();
        _amountsAtStepStart.Clear();
        _updatesDone.Clear();
    }

    /// <summary>Also for a thing that was chosen in a step and is no part of the recipe.</summary>
    public bool IsNeededNow(string itemID) =>
        m_Recipe?.FindComponent(itemID) is null
        || GetCurrentRecipeStep() is { BringsDishLater: false } step && step.IsUsingComponent(itemID);

    /// <summary>What was made in this tin and is used in the next step.</summary>
    public RecipeItem? FindFoodFrom(RecipeItem tin)
    {
        foreach (var (name, _) in GetNextRecipeStep()?.StepComponents ?? [])
            if (m_Recipe?.FindComponent(name) is { } component && component.CopyFrom == tin.ItemID)
                return GetRecipeItem(name);
        return null;
    }

    Dictionary<string, object>? StatesNow => GetCurrentRecipeStep() is { } step ? _statesAtStepStart.GetValueOrDefault(step) : null;

    void RememberItems(RecipeStep step)
    {
        Dictionary<string, object> states = [];
        foreach (var (_, items) in m_PersistentItems)
        foreach (var (name, item) in items)
            if (item is IRemembersState remembers)
                states[name] = remembers.State;
        _statesAtStepStart[step] = states;
        _amountsAtStepStart[step] = [.. _recipeIngredients.Values.Select(static amount => amount.Copy())];
    }

    /// <summary>For a child who goes back, as soon as the scene that it leaves is out of sight.</summary>
    public void RestoreItems(RecipeStep step)
    {
        if (!_statesAtStepStart.TryGetValue(step, out var states))
            return;
        foreach (var (_, items) in m_PersistentItems)
        foreach (var (name, item) in items)
        {
            if (item is IRemembersState remembers && states.TryGetValue(name, out object? state))
                remembers.State = state;
            (item as Bowl).Live?.SettleContent();
        }
        _recipeIngredients.Clear();
        foreach (var amount in _amountsAtStepStart[step])
            _recipeIngredients[amount.IngredientType] = amount.Copy();
    }

    /// <summary>A dish that cannot go back in time moves on once for each action, however often its step is entered.</summary>
    bool MayUpdate(RecipeAction action, RecipeItem item) => item is IRemembersState || _updatesDone.Add(action);

    public void Execute(RecipeAction action, RecipeItem item)
    {
        if (action.ActionType == RecipeAction.ACTION_COPY_KEY)
            item.Copy();
        else if (action.ActionType == RecipeAction.ACTION_RESET_KEY)
            item.Reset();
        else if (action.ActionType == RecipeAction.ACTION_UPDATE_STATE_KEY && MayUpdate(action, item))
            item.UpdateState(0);
        else if (action.ActionType == RecipeAction.ACTION_CUSTOM_KEY)
            item.CustomAction();
    }

    /// <summary>Who begins in the middle finds the dish in the state that the steps before leave it in, each with its first choice.</summary>
    void CookUpTo(int index)
    {
        for (m_CurrentRecipeStepIndex = 0; m_CurrentRecipeStepIndex < index; m_CurrentRecipeStepIndex++)
        {
            var step = GetCurrentRecipeStep()!;
            RememberItems(step);
            if (step is { SelectAppliance: true, Appliances: [var tool, ..] })
                m_Recipe!.SelectedAppliances[step.ApplianceType] = tool;
            if (step is AddToAnchorsRecipeStep { TrayData.ScrollDatas.Values: [{ ScrollItems: [var first, ..] }, ..] } choice)
                FillPlaces(choice, first.m_ItemId);
            if (step.Element.Text("assemblingType") is { } parts)
                AssembleParts.PutOn(AssembleParts.Of(GetRecipeItem(step.RecipeStepDessert()) as Dessert, parts));
            foreach (var action in step.Actions)
                if (GetRecipeItem(action.ItemID) is { } item)
                    Execute(action, item);
        }
    }

    void FillPlaces(AddToAnchorsRecipeStep step, string thing)
    {
        foreach (var place in GetRecipeItemFromCurrentStep("AnchorObject")?.GetAllInChildren<RecipeItemAnchor>(true) ?? [])
            if (place.AnchorType == step.AnchorType && RecipeAssetsLoader.LoadAsset(step.ItemType, thing, step.ItemPrefabPath) is { } item)
                place.SetItem(thing, item);
    }

    public void AddToSaveItemList(string item, string step) => m_SavedItems[item + step] = Count(m_SavedItems[item + step]) + 1;

    public void RemoveFromSaveItemList(string item, string step)
    {
        string key = item + step;
        if (!m_SavedItems.ContainsKey(key))
            return;
        int count = Count(m_SavedItems[key]) - 1;
        if (count > 0)
            m_SavedItems[key] = count;
        else
            m_SavedItems.Remove(key);
    }

    public void ForgetSavedItem(string item, string step) => m_SavedItems.Remove(item + step);

    static int Count(object? value) => value is null ? 0 : Convert.ToInt32(value, System.Globalization.CultureInfo.InvariantCulture);

    static string SavedDataKey(string recipeName) => recipeName + "_SAVED_DATA";

    public void SaveItemsToDisk()
    {
        if (m_Recipe is not null)
            SaveManager.Instance.Save(SavedDataKey(m_Recipe.RecipeName.ToUpperInvariant()), CorvelJson.JSONEncode(m_SavedItems));
    }

    /// <summary>What the child took in a step, each as often as it was taken; the recipe's name in capitals.</summary>
    public static string[] GetItemsFromStep(string recipeName, string stepName)
    {
        List<string> items = [];
        foreach (DictionaryEntry entry in (SaveManager.Instance.Load(SavedDataKey(recipeName), "") ?? "").HashtableFromJson())
            if (entry.Key is string key && key.Contains(stepName, StringComparison.Ordinal))
                items.AddRange(Enumerable.Repeat(key.Replace(stepName, ""), Count(entry.Value)));
        return [.. items];
    }
}
