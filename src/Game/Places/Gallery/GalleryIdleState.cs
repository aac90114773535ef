namespace Corvel
{
    using QZB;

    /// <summary>The child looks at its lunchboxes, or makes one more.</summary>
    public class GalleryIdleState : State
    {
        [Authored]
        string _stateId = "";

        [Authored]
        UIButton? _newLunchBoxButton;

        public LunchboxGalleryController? m_GalleryController;

        protected override void OnWake() => StateId = _stateId;

        public override void OnBegin()
        {
            base.OnBegin();
            m_GalleryController.Live?.Initialize(true);
            if (_newLunchBoxButton == null)
                return;
            _newLunchBoxButton.Owner.Active = true;
            _newLunchBoxButton.ButtonFiredResponse += MakeNew;
        }

        public override void OnEnd()
        {
            base.OnEnd();
            if (_newLunchBoxButton != null)
                _newLunchBoxButton.ButtonFiredResponse -= MakeNew;
        }

        public override string GetNextStateId() => "";

        void MakeNew()
        {
            RecipeManager.Instance.LoadRecipe(GameConstants.LunchboxRecipeName);
            RecipeManager.Instance.LogGalleryLunchboxStarted();
        }
    }
}
