/*
 * Moves the burger's contents when the step begins and drops the fries onto the places they have
 * in the scene. The base step hides the parts in OnBegin, and ShowFries shows them again before
 * the first one falls. Undo stops the move and puts the contents back.
 */
namespace Corvel.QZB.Desserts;

/// <summary>The burger makes room for its fries.</summary>
public class BurgerDropFriesStep : BurgerStep
{
    /// <summary>From the first fry to a look at the last.</summary>
    public const float RainTime = 2.2f;

    const float FallTime = 0.55f;
    /// <summary>
    /// A heap of twelve still lands within RainTime: the last fry starts at 11 * 0.14 = 1.54 and
    /// lies at 2.09 seconds.
    /// </summary>
    const float BetweenFries = 0.14f;
    const float Height = 620;
    const float Turn = 200;

    [Authored]
    Transform? _burgerContents;

    [Authored]
    Vector3 _burgerContentsLocalMove;

    [Authored]
    float _moveDuration = 0.5f;

    readonly Dictionary<Transform, (Vector3 At, float Angle)> _places = [];
    Tween? _tween;
    Vector3? _placeBefore;

    public override void OnBegin()
    {
        base.OnBegin();
        if (_burgerContents == null)
            return;
        // Kept until Undo, so a second begin does not take a half-moved place for the first one.
        _placeBefore ??= _burgerContents.LocalPosition;
        _tween = Tweens.MoveLocally(_burgerContents, _burgerContentsLocalMove, _moveDuration).Ease(Ease.OutQuad);
    }

    /// <summary>The lowest of each heap come first.</summary>
    public void ShowFries()
    {
        Show(true);
        foreach (var fries in Parts)
        foreach (var heap in fries.Children)
            for (int i = 0; i < heap.Children.Count; i++)
                Drop(heap.Children[i].Transform, i * BetweenFries);
    }

    void Drop(Transform fry, float delay)
    {
        // Recorded at the first drop only; a fry caught in mid-air by a second call still knows
        // where it belongs.
        if (!_places.TryGetValue(fry, out var place))
            _places[fry] = place = (fry.LocalPosition, fry.LocalAngle);
        void Fall(float share)
        {
            fry.LocalPosition = place.At + new Vector3(0, Height * (1 - share));
            fry.LocalEuler = new Vector3(0, 0, place.Angle + Turn * (1 - share));
        }
        // Lifts the fry at once, or it would lie in its place until its delay is over.
        Fall(0);
        Tweens.Value(0f, 1f, FallTime, Fall, fry).Delay(delay).Ease(Ease.InQuad);
    }

    public void CleanUp()
    {
        _tween?.Kill();
        _tween = null;
    }

    public override void Undo()
    {
        CleanUp();
        if (_placeBefore is { } place && _burgerContents != null)
            _burgerContents.LocalPosition = place;
        _placeBefore = null;
    }
}
