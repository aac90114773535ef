namespace Corvel.QZB.Steps;

/// <summary>Leads a dish from one look to the next; after the last one nothing happens any more.</summary>
public class StepMachine
{
    readonly List<IStep> _orderedSteps;
    IStep? _currentStep;
    int _currentStepIndex;

    public IStep? CurrentStep => _currentStep;
    public int CurrentStepIndex => _currentStepIndex;

    public StepMachine(List<IStep> orderedSteps)
    {
        _orderedSteps = [.. orderedSteps];
        Begin(0);
    }

    public void Advance()
    {
        _currentStep?.OnEnd();
        Begin(_currentStepIndex + 1);
    }

    /// <summary>For a child who goes back: all from that step on is undone, the last first, and the step begins anew.</summary>
    public void ReturnTo(int index)
    {
        if (index == _currentStepIndex)
            return;
        _currentStep?.OnEnd();
        for (int i = Math.Min(_currentStepIndex, _orderedSteps.Count - 1); i >= index; i--)
            _orderedSteps[i].Undo();
        Begin(index);
    }

    void Begin(int index)
    {
        _currentStepIndex = index;
        _currentStep = index < _orderedSteps.Count ? _orderedSteps[index] : null;
        _currentStep?.OnBegin();
    }
}
