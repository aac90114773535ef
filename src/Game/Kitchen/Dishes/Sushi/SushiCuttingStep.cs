using Corvel.QZB.Steps;

namespace Corvel;

/// <summary>The roll is cut; inside is what the child put in.</summary>
[Authored]
public class SushiCuttingStep : IStep
{
    const float HigherThanMat = 60;

    [Authored]
    SceneObject? _cutSushiRoot;

    [Authored]
    SceneObject? _sushiTray;

    [Authored]
    SushiPieceController? _sushiPieceController;

    [Authored]
    Bowl? _bowl;

    /// <summary>Where it lies on the mat, and then on the board.</summary>
    [Authored]
    float _heightOnMat;

    [Authored]
    SceneObject? _board;

    public void OnBegin()
    {
        _sushiTray.Live?.Active = false;
        Show(true);
    }

    public void ShowOnMat() => Show(false);

    /// <summary>The rising mat takes it along from where it lies.</summary>
    public void FollowMat(float height)
    {
        SetHeight(MathF.Max(_heightOnMat, height + HigherThanMat));
        foreach (var cut in _cutSushiRoot?.Get<SlicingSequence>()?.m_SliceSections ?? [])
            cut.Reset(); // what hides it lies in the world
    }

    void SetHeight(float height)
    {
        if (_cutSushiRoot?.Transform is { } root)
            root.LocalPosition = root.LocalPosition.WithY(height);
    }

    void Show(bool onBoard)
    {
        SetHeight(_heightOnMat);
        _board.Live?.Active = onBoard;
        if (_bowl != null && _sushiPieceController != null)
        {
            _sushiPieceController.PutTogether();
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
