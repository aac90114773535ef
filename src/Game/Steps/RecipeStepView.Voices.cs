namespace Corvel.QZB;

public partial class RecipeStepView<T>
{
    const string OneMore = "Prompts/OneMore";

    public bool m_DisplayVOAnimation = true;
    protected bool m_PlayingOutroVOs;
    readonly Reminder _reminder = new();
    bool _hasBegun;

    static BakingVOController Voices => BakingVOController.Instance;

    protected virtual void SetupVOAnimation()
    {
        if (m_DisplayVOAnimation)
            Voices.CreateWindow(true);
        else
            Voices.RemoveWindow(true, true);
    }

    /// <summary>One sentence of each group.</summary>
    static void PlayOneOfEach(List<List<BakingVOController.sVOInfo>> groups)
    {
        foreach (var group in groups)
            Voices.PlayRandomVO(group);
    }

    protected virtual void PlayIntroVOs()
    {
        if (m_RecipeStep is not null)
            PlayOneOfEach(m_RecipeStep.IntroVOs);
    }

    protected virtual void PlayOutroVOs()
    {
        PlayOneOfEach(m_RecipeStep!.OutroVOs);
        m_PlayingOutroVOs = true;
    }

    /// <summary>Looked for in each frame: a sentence that is refused, or replaced by another one, never tells of its end.</summary>
    void WatchOutroVOs()
    {
        if (!m_PlayingOutroVOs || !Voices.CanPlayVO)
            return;
        m_PlayingOutroVOs = false;
        OnOutroVOsEnded();
    }

    protected virtual void OnOutroVOsEnded() => OnNextStep();

    protected virtual bool PlayPromptVO(string promptVOKey)
    {
        if (m_RecipeStep is null || !m_RecipeStep.PromptVOs.TryGetValue(promptVOKey, out var group) || group.Count == 0)
            return false;
        var ways = IsPartlyDone && group.FindAll(vo => !IsIntroduction(vo.m_VOPath)) is { Count: > 0 } others ? others : group;
        Voices.PlayRandomVO(ways);
        return true;
    }

    bool IsIntroduction(string path) => m_RecipeStep!.IntroVOs.Exists(group => group.Exists(vo => vo.m_VOPath == path));

    protected virtual bool PlayCustomVO(string customVOKey)
    {
        if (m_RecipeStep is null || !m_RecipeStep.CustomVOs.TryGetValue(customVOKey, out var group) || group.Count == 0)
            return false;
        Voices.PlayRandomVO(group);
        return true;
    }

    /// <summary>Something goes by itself now. Under a finger she is silent anyway.</summary>
    protected virtual void PausePrompt() => ResumePrompt();

    /// <summary>The child has done something: before she asks again, it has the full quiet time.</summary>
    protected virtual void ResumePrompt() => _reminder.BeginAnew();

    /// <summary>From now on she asks for this.</summary>
    protected void Prompt(string key)
    {
        m_RecipeStep?.CurrentPromptKey = key;
        ResumePrompt();
    }

    static void ForgetPrompts()
    {
        Hand.EndStep();
        Voices.ForgetInstructions();
    }

    protected virtual void OnSpecialOrderHintHidden(SceneObject? specialOrderItemObj) => PlayIntroVOs();

    /// <summary>The introduction asks for more than what is left to do.</summary>
    protected virtual bool IsPartlyDone => false;

    protected virtual bool IsWaitingForChild =>
        _toolQuestion == ToolQuestion.Asked || CurrentStateId == ViewStateId.Opened && m_StepState == eStepState.PLAYING;

    /// <summary>In every frame. A step whose document gives no time for it has no reminders.</summary>
    void Remind()
    {
        if (!IsWaitingForChild || !Voices.CanPlayVO || m_RecipeStep is not { CurrentPromptTime: > 0 and var quietTime } step)
            _reminder.BeginAnew();
        else if (_reminder.IsDue(quietTime, CanGoOn))
        {
            SayWhatCanBeDone(step);
            step.CountPrompt();
        }
    }

    void SayWhatCanBeDone(RecipeStep step)
    {
        if (_toolQuestion == ToolQuestion.Asked)
            PlayOneOfEach(step.PromoVOs);
        else if (CanGoOn && _hasBegun)
            Voices.Ask(OneMore);
        else
            PlayPromptVO(step.CurrentPromptKey);
    }
}
