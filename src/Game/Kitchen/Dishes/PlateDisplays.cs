namespace Corvel;

/// <summary>A plate whose places the child fills.</summary>
public interface IDragToAnchorDisplay
{
    FlatBox? ActiveCollider { get; }
    List<FlatBox> Colliders { get; }
    void StartHintDisplay();
    void UpdateHintDisplay();
    void ShowHints();
    void HideHints();
    void HideHint(Transform hintTransform);
}

/// <summary>A dish in pieces that the child moves to a plate.</summary>
public interface IDragToAnchorPieceController
{
    List<Transform> Pieces { get; }
}

/// <summary>One place; an outline shows where it is.</summary>
public abstract class PlatePlace : Component
{
    [Authored]
    CorvelSprite? _hintOutline;

    [Authored]
    protected FlatBox? _collider;

    bool _isShown;

    public FlatBox? TargetCollider => _collider;

    protected override void OnWake()
    {
        if (!_isShown)
            HideHint();
    }

    void Outline(bool visible)
    {
        _isShown = visible;
        _hintOutline.Live?.Owner.Active = visible;
    }

    public virtual void ShowHint() => Outline(true);

    public virtual void HideHint() => Outline(false);
}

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
    }

    public void UpdateHintDisplay()
    {
        Current?.HideHint();
        _currentDisplayIndex++;
        Current?.ShowHint();
    }
}

public class SushiDisplayItem : PlatePlace;

public class SushiDisplay : PlateDisplay<SushiDisplayItem>
{
    [Authored]
    SushiDisplayItem[] _sushiOrderedAnchors = [];
    protected override SushiDisplayItem[] Places => _sushiOrderedAnchors;
}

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

public class DessertDisplay : PlateDisplay<DessertDisplayItem>, IDragToAnchorDisplay
{
    [Authored]
    DessertDisplayItem[] _orderedAnchors = [];
    protected override DessertDisplayItem[] Places => _orderedAnchors;

    public List<FlatBox> Colliders => [.. _orderedAnchors.Select(p => p.TargetCollider).OfType<FlatBox>()];

    public void ShowHints()
    {
        foreach (var place in _orderedAnchors)
            place.ShowHint();
    }

    public void HideHints()
    {
        foreach (var place in _orderedAnchors)
            place.HideHint();
    }

    public void HideHint(Transform hintTransform) => hintTransform.Owner.Get<DessertDisplayItem>()?.HideHint();
}
