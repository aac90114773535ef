/*
 * Makes a dashboard button change the cake card. Once the button exists its text is turned into a
 * seasonal name, and a click finds the card and hands it that name. The click is unhooked before
 * the base class unloads.
 */
namespace Corvel.Debugging.Dashboard.ContentElements;

/// <summary>Puts one season's cake on the card.</summary>
public sealed class CakeSeasonalButtonContentElement : ButtonContentElement
{
    const string CardName = "Cake";
    const string UsualCake = "Default";

    string _seasonalText = "";

    protected override void OnContentInstantiated(SceneObject instance)
    {
        base.OnContentInstantiated(instance);
        if (!HasButton)
            return;
        // "Default" gives "Cake", while "Easter" gives "CakeEaster".
        _seasonalText = Text == UsualCake ? CardName : CardName + Text;
        OnClick += OnButtonContentElementClicked;
    }

    public override void UnloadElement()
    {
        if (HasButton)
            OnClick -= OnButtonContentElementClicked;
        base.UnloadElement();
    }

    void OnButtonContentElementClicked()
    {
        // Looked up at each click, so the button may outlive the card.
        if (SceneObject.Find(CardName)?.Get<SeasonalRecipeCardButton>() is not { } card)
        {
            Log.Info("Must be in the main menu for this to work");
            return;
        }
        Log.Info("Setting seasonal content to " + _seasonalText);
        card.SetSeasonalValues(_seasonalText);
    }
}
