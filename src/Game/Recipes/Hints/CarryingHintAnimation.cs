namespace Corvel.QZB;

/// <summary>A hand carries a part of the thing above to where it belongs.</summary>
public class CarryingHintAnimation : HintAnimation
{
    CarryingHint? _hand;

    public override void ShowItems()
    {
        base.ShowItems();
        if (GetInParents<ICarried>() is not { } carried || !carried.TryFindWay(out var from, out var to))
            return;
        if (_hand == null)
        {
            _hand = RecipeAssetsLoader.LoadAssetItem<CarryingHint>(CarryingHint.TemplateName, CarryingHint.TemplateFolder);
            _hand.Live?.Owner.MoveUnder(Owner);
        }
        _hand.Live?.Show(from, to);
    }

    public override void HideItems() => _hand.Live?.Hide();
}
