/*
 * Swaps the tray for the sliced roll and dresses the slices from the bowl's ingredients. The
 * pieces are put together and dressed before the cut roll is shown. OnEnd hides that roll and
 * lights the highlights for what follows, while Undo darkens them and brings the tray back.
 */
using Corvel.QZB.Steps;

namespace Corvel;

/// <summary>The roll is cut; inside is what the child put in.</summary>
[Authored]
public class SushiCuttingStep : IStep
{
    [Authored]
    SceneObject? _cutSushiRoot;

    [Authored]
    SceneObject? _sushiTray;

    [Authored]
    SushiPieceController? _sushiPieceController;

    [Authored]
    Bowl? _bowl;

    public void OnBegin()
    {
        _sushiTray.Live?.Active = false;
        if (_bowl != null && _sushiPieceController != null)
        {
            // This must come before ChangeSprite: it sets the ingredient index back to 0, and
            // without that a second visit would start past the first slot.
            _sushiPieceController.PutTogether();
            // The order of the bowl's ingredients decides which slot each one is tried against.
            foreach (var (ingredient, _) in _bowl.CurrentIngredientsInBowl)
                _sushiPieceController.ChangeSprite(ingredient);
        }
        if (_cutSushiRoot == null)
            return;
        _cutSushiRoot.Active = true;
        if (_cutSushiRoot.Get<SlicingSequence>() is not { } cuts)
            return;
        cuts.Reset();
        cuts.Disable(); // the knife will open the first one
    }

    public void OnEnd()
    {
        _cutSushiRoot.Live?.Active = false;
        ShowHighlights(true);
    }

    void ShowHighlights(bool visible)
    {
        foreach (var piece in _sushiPieceController?.SushiPieces ?? [])
            piece.SetHighlightSprite(visible);
    }

    public void Undo()
    {
        _cutSushiRoot.Live?.Active = false;
        ShowHighlights(false);
        _sushiTray.Live?.Active = true;
    }
}
