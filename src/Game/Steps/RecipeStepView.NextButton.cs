namespace Corvel.QZB;

public partial class RecipeStepView<T>
{
    public enum eButtonId
    {
        NEXT_STEP = 100,
    }

    public const string NextButtonSaveKey = Corvel.QZB.RecipeStep.NextButtonSaveKey;

    public UIButton? m_NextButton;
    NextArrow? _nextArrow;

    void LoadNextButton()
    {
        if (m_NextButton == null)
            return;
        m_NextButton.RegisterObserver(this);
        _nextArrow = new NextArrow(m_NextButton);
        HideNextButton();
    }

    /// <summary>A step with a first order keeps the next button hidden until it is met.</summary>
    public virtual bool HasCompletedSpecialOrderRequest() => true;

    public bool SatisfiesFirstTimeUserExperienceSpecialOrderRequest(string itemID) => true;

    public virtual void ShowNextButton()
    {
        if (Recipes.Recipe is { IsFirstTimeUserExperience: true } && !HasCompletedSpecialOrderRequest())
        {
            HideNextButton();
            return;
        }
        m_TrayController.Live?.ShouldRandomPulse = false;
        if (m_NextButton == null)
        {
            Log.Warning("The step's scene has no m_NextButton: nobody can go on.", Owner);
            return;
        }
        if (_nextArrow is not { IsShown: false } arrow)
            return;
        arrow.Show();
        ResumePrompt();
    }

    public virtual void HideNextButton() => _nextArrow?.Hide(wasSeen: m_StepState != eStepState.LOADING);

    /// <summary>Something that the child has taken waits for its hand, even if the next button is there.</summary>
    protected virtual bool IsAtWork => false;

    bool CanGoOn => !IsAtWork && _nextArrow is { IsShown: true };
}
