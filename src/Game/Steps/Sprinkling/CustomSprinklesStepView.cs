namespace Corvel.QZB;

/// <summary>At the end the cupcake goes back onto its plate.</summary>
public class CustomSprinklesStepView<T> : SprinklesStepView<T>
    where T : SprinklesRecipeStep
{
    readonly List<SceneObject> m_ZoomOutTargets = [];

    protected override void StartCanvasHint()
    {
        base.StartCanvasHint();
        foreach (var canvas in m_Canvas)
            if (canvas != null)
                canvas.GetInChildren<SprinklesHint>(true)?.StartAnimation();
    }

    protected override void StopCanvasHint()
    {
        base.StopCanvasHint();
        foreach (var canvas in m_Canvas)
            if (canvas != null)
                canvas.GetInChildren<SprinklesHint>(true)?.StopAnimation();
    }

    protected override void OnCanvasTouched(SprinklesCanvas canvas)
    {
        base.OnCanvasTouched(canvas);
        StopCanvasHint();
    }

    protected override void OnStepViewLoaded(Dictionary<string, object?>? parameters)
    {
        base.OnStepViewLoaded(parameters);
        if (RecipeManager.Instance.LastRecipeName == GameConstants.CUPCAKE_RECIPE_NAME && CupcakeZoom.Target is { } cake)
            m_ZoomOutTargets.Add(cake);
    }

    public override void StartOpeningSequence()
    {
        if (m_ZoomOutTargets.Count == 0)
            base.StartOpeningSequence();
        else
            foreach (var target in m_ZoomOutTargets)
                CupcakeZoom.Reposition(target, ReferenceEquals(target, m_ZoomOutTargets[0]) ? base.StartOpeningSequence : null);
    }

    public override void StartClosingSequence()
    {
        if (m_ZoomOutTargets.Count == 0)
            base.StartClosingSequence();
        else
            foreach (var target in m_ZoomOutTargets)
                CupcakeZoom.Out(target, ReferenceEquals(target, m_ZoomOutTargets[0]) ? base.StartClosingSequence : null);
    }
}

public class CustomSprinklesStepView : CustomSprinklesStepView<SprinklesRecipeStep>;
