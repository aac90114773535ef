namespace Corvel.Gameplay.Drawing.Evaluation;

/// <summary>One point of a surface, and who painted it.</summary>
public class CanvasEvaluationCheckpoint(Vector2 position)
{
    public bool IsHit { get; set; }
    public Vector2 Position { get; set; } = position;
    public object? PointID { get; set; }

    public virtual void SetHit(object? pointID) => SetHit(true, pointID);

    public virtual void SetHit(bool isHit, object? pointID)
    {
        IsHit = isHit;
        PointID = pointID;
    }

    /// <summary>True also when it was hit before.</summary>
    public virtual bool TestHit(Vector2 hitPosition, float squareMagnitudeRadius, object? pointID)
    {
        if ((Position - hitPosition).SquaredLength <= squareMagnitudeRadius)
            SetHit(pointID);
        return IsHit;
    }

    public virtual void Reset() => IsHit = false;
}
