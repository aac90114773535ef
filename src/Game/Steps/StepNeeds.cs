namespace Corvel.QZB;

/// <summary>
/// What a step can't be played without. The content check names recipes that lack it; a child who meets such a step all the same is
/// led past it.
/// </summary>
public static class StepNeeds
{
    sealed record Need(string Name, Func<RecipeStep, Func<string, SceneObject?>, bool> IsMet);

    static readonly Need s_tool = new("tool", (step, _) => step.Appliances.Count > 0);
    static readonly Need s_tray = new("tray", (step, _) => step.TrayData is not null);

    static readonly Dictionary<string, Need[]> s_kinds = new()
    {
        ["AddFoodColoring"] = [Thing<Bowl>(), s_tray],
        ["AddOneToManyAnchors"] = [Thing<MuffinPlate>(), s_tray],
        ["AddSushiFoodColoring"] = [Thing<Bowl>(), s_tray],
        ["Bake"] = [Thing<RecipeItem>("TargetItem"), s_tool],
        ["BakingConventionnal"] = [Thing<RecipeItem>("BakingObject"), s_tool],
        ["Blend"] = [Thing<Bowl>(), s_tool],
        ["Boiling"] = [Thing<Bowl>(), s_tool],
        ["BowlTransfer"] = [Thing<Bowl>("BowlFrom"), Thing<Bowl>("BowlTo")],
        ["CheeseGrating"] = [Thing<CheeseBowl>(), s_tool],
        ["CustomFoodColoring"] = [Thing<Bowl>(), s_tray],
        ["CustomIcing"] = [Thing<RecipeItem>("IcingObject"), s_tool],
        ["CutAndCutout"] = [Thing<RecipeItem>("CutoutTool"), s_tray],
        ["DipAndReveal"] = [Thing<RecipeItem>("ObjectToReveal"), Thing<Bowl>(), s_tool],
        ["Dipping"] = [Thing<Bowl>(), Either(Thing<IDippable>(), s_tool)],
        ["DoughMixing"] = [Thing<Bowl>(), Thing<Dessert>(), s_tool],
        ["DragToAnchors"] = [Thing<RecipeItem>("DraggableObject"), Thing<RecipeItem>("ReceiverObject")],
        ["DynamicIngredientCutting"] = [s_tray],
        ["DynamicIngredientCuttingBurger"] = [s_tray],
        ["Eat"] = [Thing<RecipeItem>("EatableObject")],
        ["FlattenDough"] = [Thing<Dessert>(), s_tool],
        ["FormPatty"] = [s_tool],
        ["Freeze"] = [Thing<RecipeItem>("TargetItem"), s_tool],
        ["Grease"] = [Thing<RecipeItem>("GreaseObject"), s_tool],
        ["Grill"] = [Thing<Dessert>(), s_tool],
        ["GrillBuns"] = [Thing<Dessert>(), s_tool],
        ["Icing"] = [Thing<RecipeItem>("IcingObject"), s_tool],
        ["IngredientCutting"] = [s_tray],
        ["LunchBoxDragToAnchors"] = [Thing<RecipeItem>("DraggableObject"), Thing<RecipeItem>("ReceiverObject")],
        ["LunchBoxFoodTransfer"] = [Thing<RecipeItem>("TransferObject"), Thing<RecipeItem>("ReceiverObject")],
        ["LunchBoxShape"] = [Thing<RecipeItem>(), s_tray],
        ["Mixing"] = [Thing<Bowl>(), Thing<MixingToolController>(), s_tool],
        ["Revealing"] = [Thing<RecipeItem>("RevealingObject"), s_tool],
        ["RiceTransfer"] = [Thing<Sushi>()],
        ["SlushPouring"] = [Thing<SlushBowl>(), Thing<SlushMachineBowl>()],
        ["SpoonTransfer"] = [Thing<BowlAndSpoon>("GiverObject"), Thing<ISpoonTransferReceiver>("ReceiverObject")],
        ["ThermosSelectionBowlTransfer"] = [Thing<Bowl>("BowlFrom"), Thing<Bowl>("BowlTo"), s_tray],
    };

    static Need Thing<T>(string tag = "")
        where T : class =>
        new(tag.Length == 0 ? typeof(T).Name : $"{typeof(T).Name} with the tag '{tag}'", (step, thing) =>
            step.StepComponents.Any(c => (tag.Length == 0 || c.Value == tag) && thing(c.Key)?.Get<T>() is not null)
        );

    static Need Either(Need a, Need b) => new($"{a.Name} or {b.Name}", (step, thing) => a.IsMet(step, thing) || b.IsMet(step, thing));

    /// <summary>The first thing that the step lacks; `thing` finds those that it names.</summary>
    public static string? LackOf(RecipeStep step, Func<string, SceneObject?> thing) =>
        Array.Find(s_kinds.GetValueOrDefault(step.StepName, []), need => !need.IsMet(step, thing))?.Name;
}
