using System.Xml.Linq;
using Corvel.QZB.Recipes;

namespace Corvel.QZB;

/// <summary>One bowl is poured into another. Remembers what went over, so that going back can undo it.</summary>
public class BowlTransferRecipeStep(XElement element) : RecipeStep(element)
{
    public string BowlFrom { get; private set; } = "";
    public string BowlTo { get; private set; } = "";
    public Dictionary<string, float> AddedIngredientsToBowl { get; } = [];

    /// <summary>What the source has lost, as quantities below 0.</summary>
    public Dictionary<string, float> RemovedIngredientsFromBowl { get; } = [];
    public Dictionary<string, float> AddedFoodColoringToBowl { get; } = [];
    public float TransferPercentage { get; private set; } = 1;

    /// <summary>As all levels here: -1 keeps the bowl's own.</summary>
    public float BowlTo_BeforeFill { get; private set; } = -1;
    public float BowlFrom_BeforeFill { get; private set; } = -1;
    public float BowlTo_AfterFill { get; private set; } = -1;
    public bool MoveToPouringAnchor { get; private set; }
    public string TransferSpecialIngredientsDroppablePath { get; private set; } = "";
    public bool FinalBowlTransferInStep { get; private set; }

    protected override void LoadStep(XElement element)
    {
        base.LoadStep(element);
        TransferPercentage = element.StrictNumber("transferPercentage", 1);
        BowlTo_BeforeFill = element.StrictNumber("bowlToBeforeFill", -1);
        BowlFrom_BeforeFill = element.StrictNumber("bowlFromBeforeFill", -1);
        BowlTo_AfterFill = element.StrictNumber("bowlToAfterFill", -1);
        MoveToPouringAnchor = element.Flag("moveToPouringAnchor", false);
        FinalBowlTransferInStep = element.Flag("finalBowlTransferInStep", false);
        TransferSpecialIngredientsDroppablePath = element.Text("transferSpecialIngredientsDroppablePath") ?? "";
        BowlFrom = RetrieveComponentIDByTag("BowlFrom");
        BowlTo = RetrieveComponentIDByTag("BowlTo");
    }

    public virtual void AddIngredient(Dictionary<string, float> ingredients, string type, float quantity) =>
        ingredients[type] = ingredients.GetValueOrDefault(type) + quantity;
}
