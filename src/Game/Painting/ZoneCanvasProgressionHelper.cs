namespace Corvel.Gameplay.Drawing.Evaluation;

/// <summary>Shows the end zone by zone.</summary>
public class ZoneCanvasProgressionHelper : CanvasProgressionHelper
{
    public ZoneCanvasEvaluation? ZoneEvaluation => Evaluation as ZoneCanvasEvaluation;

    protected override void SimulateDrawing()
    {
        if (AutofillCanvas is not ZoneCanvas canvas || ZoneEvaluation is not { AllZoneGreenValues.Count: > 0 } zones)
        {
            FillCanvas();
            return;
        }
        foreach (float zone in zones.AllZoneGreenValues)
        {
            canvas.CurrentZoneGreenValue = zone;
            FillCanvas();
        }
    }
}
