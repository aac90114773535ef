namespace Corvel;

/// <summary>Places that are filled one after the other.</summary>
public abstract class PlateDisplay<T> : Component
    where T : PlatePlace
{
    int _currentDisplayIndex;

    protected abstract T[] Places { get; }
    T? Current => _currentDisplayIndex < Places.Length ? Places[_currentDisplayIndex] : null;
    public FlatBox? ActiveCollider => Current?.TargetCollider;

    public void StartHintDisplay()
    {
        Current?.HideHint();
        _currentDisplayIndex = 0;
        Current?.ShowHint();
        OnPlacesChanged(false);
    }

    public void UpdateHintDisplay()
    {
        Current?.HideHint();
        _currentDisplayIndex++;
        Current?.ShowHint();
        OnPlacesChanged(Current is null);
    }

    protected virtual void OnPlacesChanged(bool areAllTaken) { }
}
