/*
 * Shows hints for the places on a plate, either all together or one by one through an index.
 * StartHintDisplay begins at the first place and UpdateHintDisplay moves on.
 */
namespace Corvel;

/// <summary>Places that are filled in any order, or one after the other.</summary>
public abstract class PlateDisplay<T> : Component, IDragToAnchorDisplay
    where T : PlatePlace
{
    int _currentDisplayIndex;

    protected abstract T[] Places { get; }
    /// <summary>
    /// Null once the index has passed the end: with two places, after the second UpdateHintDisplay.
    /// </summary>
    T? Current => _currentDisplayIndex < Places.Length ? Places[_currentDisplayIndex] : null;
    public FlatBox? ActiveCollider => Current?.TargetCollider;
    public List<FlatBox> Colliders => [.. Places.Select(static place => place.TargetCollider).OfType<FlatBox>()];

    public virtual bool IsOnPlate(Vector3 drop) => false;

    public virtual void StartHintDisplay()
    {
        // On a restart the hint of a later place would otherwise stay on.
        if (_currentDisplayIndex > 0)
            Current?.HideHint();
        _currentDisplayIndex = 0;
        Current?.ShowHint();
    }

    public void UpdateHintDisplay()
    {
        Current?.HideHint();
        _currentDisplayIndex++;
        Current?.ShowHint();
    }

    public virtual void ShowHints()
    {
        foreach (var place in Places)
            place.ShowHint();
    }

    public virtual void HideHints()
    {
        foreach (var place in Places)
            place.HideHint();
    }

    /// <summary>
    /// The place has to sit on the same object as the hint transform.
    /// </summary>
    public virtual void HideHint(Transform hintTransform) => hintTransform.Owner.Get<T>()?.HideHint();
}
