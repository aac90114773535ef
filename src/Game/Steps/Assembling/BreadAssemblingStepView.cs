namespace Corvel.QZB;

/// <summary>The upper slice stops bobbing when the child takes it.</summary>
public class BreadAssemblingStepView<T> : AssemblingStepView<T>
    where T : BreadAssemblingRecipeStep
{
    protected override void OnDisplayCompleted()
    {
        if (m_Dessert is Sandwich { HasTopSlice: true } sandwich)
            sandwich.PlaceTopBreadSlice(_ => base.OnDisplayCompleted());
        else
        {
            m_AssembleControllers = []; // nothing to put on
            base.OnDisplayCompleted();
        }
    }

    protected override void OnAssembleControllerAssembling()
    {
        base.OnAssembleControllerAssembling();
        (m_Dessert as Sandwich)?.StopBreadAssemblingInactivityAnimation();
    }
}

public class BreadAssemblingStepView : BreadAssemblingStepView<BreadAssemblingRecipeStep>;
