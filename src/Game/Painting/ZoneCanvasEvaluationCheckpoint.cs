namespace Corvel.Gameplay.Drawing.Evaluation;

public class ZoneCanvasEvaluationCheckpoint(Vector2 position, float zoneGreenValue = 1) : CanvasEvaluationCheckpoint(position)
{
    public float ZoneGreenValue = zoneGreenValue;
}
