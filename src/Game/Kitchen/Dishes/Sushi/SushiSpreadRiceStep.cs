/*
 * Swaps the fallen rice for heaps to pat, and sends PreparationEvent when as many heaps have
 * reached their final sprite as the container then holds. OnBegin shows, gathers, subscribes and
 * chains the heaps; OnFinalSpriteReached counts them. OnEnd only drops the subscriptions, while
 * Undo resets heaps and count and brings the fallen rice back.
 */
using Corvel.QZB.Steps;

namespace Corvel;

/// <summary>Heaps of rice become flat with each tap.</summary>
[Authored]
public class SushiSpreadRiceStep : IStep
{
    [Authored]
    Transform? _tapToSwitchSpriteControllersContainer;

    /// <summary>The rice as it fell; the heaps to pat take its place.</summary>
    [Authored]
    SceneObject? _fallenRice;

    TapToSwitchSprite[] _tapToSwitchSprites = [];
    int _spriteControllersDoneCount;

    void Show(bool toPat)
    {
        _tapToSwitchSpriteControllersContainer.Live?.Owner.Active = toPat;
        _fallenRice.Live?.Active = !toPat;
    }

    void GatherControllers() =>
        _tapToSwitchSprites =
            _tapToSwitchSpriteControllersContainer == null
                ? []
                : [.. _tapToSwitchSpriteControllersContainer.Owner.GetAllInChildren<TapToSwitchSprite>(false)];

    public void OnBegin()
    {
        Show(true);
        GatherControllers();
        TapTarget? before = null;
        foreach (var heap in _tapToSwitchSprites)
        {
            // Removing first keeps a single subscription per heap if OnBegin runs again without
            // OnEnd.
            heap.FinalSpriteStateReached -= OnFinalSpriteReached;
            heap.FinalSpriteStateReached += OnFinalSpriteReached;
            heap.IsEnabled = true;
            // Links the heaps in the order gathered: of three, the first gets null, the second the
            // first, the third the second.
            heap.Before = before;
            before = heap;
        }
        if (_tapToSwitchSprites.Length == 0)
            PreparationEvent.Send();
    }

    public void OnEnd()
    {
        foreach (var heap in _tapToSwitchSprites)
            heap.FinalSpriteStateReached -= OnFinalSpriteReached;
    }

    void OnFinalSpriteReached()
    {
        GatherControllers();
        if (++_spriteControllersDoneCount == _tapToSwitchSprites.Length)
            PreparationEvent.Send();
    }

    public void Undo()
    {
        foreach (var heap in _tapToSwitchSprites)
            heap.Reset();
        _spriteControllersDoneCount = 0;
        Show(false);
    }
}
