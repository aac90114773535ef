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
                canvas.GetInChildren<SprinklesHint>(true)?.ShowWhile(IsHandAwaited);
    }

    protected override void OnStepViewLoaded(Dictionary<string, object?>? parameters)
    {
        base.OnStepViewLoaded(parameters);
        if (CupcakeZoom.Target is { } cake)
            m_ZoomOutTargets.Add(cake);
    }

    public override void StartOpeningSequence()
    {
        if (m_ZoomOutTargets.Count == 0)
            base.StartOpeningSequence();
        else
            StartReposition();
    }

    protected virtual void StartReposition()
    {
        foreach (var target in m_ZoomOutTargets)
            CupcakeZoom.Reposition(target, ReferenceEquals(target, m_ZoomOutTargets[0]) ? OnRepositionDone : null);
    }

    protected virtual void OnRepositionDone() => base.StartOpeningSequence();

    public override void StartClosingSequence()
    {
        if (m_ZoomOutTargets.Count == 0)
            base.StartClosingSequence();
        else
            StartZoomOut();
    }

    protected virtual void StartZoomOut()
    {
        foreach (var target in m_ZoomOutTargets)
            CupcakeZoom.Out(target, ReferenceEquals(target, m_ZoomOutTargets[0]) ? OnZoomOutDone : null);
    }

    protected virtual void OnZoomOutDone() => base.StartClosingSequence();
}

public class CustomSprinklesStepView : CustomSprinklesStepView<SprinklesRecipeStep>;
