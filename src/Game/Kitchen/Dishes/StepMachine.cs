namespace Corvel.QZB.Steps;

/// <summary>What a dish shows and lets the child do for a while.</summary>
public interface IStep
{
    void OnBegin();
    void OnEnd();
}

/// <summary>Leads a dish from one look to the next; after the last one nothing happens any more.</summary>
public class StepMachine
{
    readonly List<IStep> _orderedSteps;
    IStep? _currentStep;
    int _currentStepIndex;

    public int CurrentStepIndex => _currentStepIndex;

    public StepMachine(List<IStep> orderedSteps)
    {
        _orderedSteps = [.. orderedSteps];
        Begin(0);
    }

    public void Advance() => Begin(_currentStepIndex + 1);

    /// <summary>For a child who goes back: the dish is as it was when that step began.</summary>
    public void ReturnTo(int index)
    {
        if (index != _currentStepIndex)
            Begin(index);
    }

    void Begin(int index)
    {
        _currentStep?.OnEnd();
        _currentStepIndex = index;
        _currentStep = index < _orderedSteps.Count ? _orderedSteps[index] : null;
        _currentStep?.OnBegin();
    }
}
