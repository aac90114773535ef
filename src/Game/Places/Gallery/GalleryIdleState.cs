namespace Corvel;

using QZB;

/// <summary>The child looks at its lunchboxes, or makes one more.</summary>
public class GalleryIdleState : State, IPreparedShelf
{
    [Authored]
    string _stateId = "";

    [Authored]
    UIButton? _newLunchBoxButton;

    public LunchboxGalleryController? m_GalleryController;

    protected override void OnWake() => StateId = _stateId;

    public void Prepare() => m_GalleryController.Live?.Initialize(true);

    public override void OnBegin()
    {
        base.OnBegin();
        if (m_GalleryController is { Slots.Count: 0 })
            Prepare(); // else the lunchboxes stand there already
        if (_newLunchBoxButton == null)
            return;
        _newLunchBoxButton.Owner.Active = true;
        _newLunchBoxButton.ButtonFiredResponse += MakeNew;
    }

    public override void OnEnd()
    {
        base.OnEnd();
        _newLunchBoxButton.Live?.ButtonFiredResponse -= MakeNew;
    }

    public override string GetNextStateId() => "";

    void MakeNew()
    {
        RecipeManager.Instance.LoadRecipe(GameConstants.LunchboxRecipeName);
        RecipeManager.Instance.LogGalleryLunchboxStarted();
    }
}
