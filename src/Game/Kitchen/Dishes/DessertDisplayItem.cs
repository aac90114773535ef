namespace Corvel;

/// <summary>Takes nothing while its outline is hidden.</summary>
public class DessertDisplayItem : PlatePlace
{
    void Open(bool takes) => _collider.Live?.Enabled = takes;

    public override void ShowHint()
    {
        base.ShowHint();
        Open(true);
    }

    public override void HideHint()
    {
        base.HideHint();
        Open(false);
    }
}
