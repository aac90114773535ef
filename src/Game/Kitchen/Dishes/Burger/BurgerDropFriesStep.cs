namespace Corvel.QZB.Desserts;

/// <summary>The burger makes room for its fries.</summary>
public class BurgerDropFriesStep : BurgerStep
{
    const float HeapTime = 0.8f;

    [Authored]
    Transform? _burgerContents;

    [Authored]
    Vector3 _burgerContentsLocalMove;

    [Authored]
    float _moveDuration = 0.5f;

    Tween? _tween;
    Vector3? _placeBefore;

    public override void OnBegin()
    {
        base.OnBegin();
        if (_burgerContents == null)
            return;
        _placeBefore ??= _burgerContents.LocalPosition;
        _tween = Tweens.MoveLocally(_burgerContents, _burgerContentsLocalMove, _moveDuration).Ease(Ease.OutQuad);
    }

    /// <summary>Behind those that still fall, the heaps grow.</summary>
    public void ShowFries()
    {
        Show(true);
        foreach (var heap in Parts)
        foreach (var picture in heap.GetAllInChildren<CorvelSprite>())
            Tweens.Value(0f, 1f, HeapTime, alpha => picture.Alpha = alpha, picture.Owner);
    }

    public void CleanUp()
    {
        _tween?.Kill();
        _tween = null;
    }

    public void MoveBack()
    {
        CleanUp();
        if (_placeBefore is { } place && _burgerContents != null)
            _burgerContents.LocalPosition = place;
        _placeBefore = null;
    }
}
