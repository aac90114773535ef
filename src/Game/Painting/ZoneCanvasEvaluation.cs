namespace Corvel.Gameplay.Drawing.Evaluation;

/// <summary>Counts only what lies in the zone that is being painted.</summary>
public class ZoneCanvasEvaluation : CanvasEvaluation
{
    const float SameZone = 0.0038f;

    Texture? _zoneTexture;
    readonly List<float> _allZoneGreenValues = [];

    public Texture? ZoneTexture =>
        _zoneTexture ??= TextureRenderer?.SharedMaterial?.GetTexture(TextureName) is { } picture and not TargetTexture ? picture : null;
    public IReadOnlyList<float> AllZoneGreenValues => _allZoneGreenValues;
    public ZoneCanvas? ZoneCanvas => Canvas as ZoneCanvas;

    public override void GenerateCheckpoints()
    {
        _allZoneGreenValues.Clear();
        base.GenerateCheckpoints();
    }

    public override void GenerateReadableTextureCheckpoints(
        Renderer objectRenderer,
        string textureName,
        bool ignoreTiling,
        bool deleteOldPoints
    )
    {
        _allZoneGreenValues.Clear();
        base.GenerateReadableTextureCheckpoints(objectRenderer, textureName, ignoreTiling, deleteOldPoints);
    }

    public override void GenerateDynamicCheckpoints(SceneObject source, int layer = -1)
    {
        _allZoneGreenValues.Clear();
        base.GenerateDynamicCheckpoints(source, layer);
    }

    protected override bool IsValidTexturePixel(Color pixel) => pixel is { G: > 0, A: > 0 };

    protected override CanvasEvaluationCheckpoint CreateCheckpoint(Vector3 worldPosition, Vector2 textureCoord)
    {
        if (ZoneTexture is not { } zones)
            return base.CreateCheckpoint(worldPosition, textureCoord);
        float green = ((Color)zones[(int)textureCoord.X, (int)textureCoord.Y]).G;
        if (!_allZoneGreenValues.Contains(green))
            _allZoneGreenValues.Add(green);
        return new ZoneCanvasEvaluationCheckpoint(worldPosition, green);
    }

    protected override bool IsCheckpointAValidHit(CanvasEvaluationCheckpoint checkpoint) =>
        ZoneCanvas is not { } canvas
        || checkpoint is not ZoneCanvasEvaluationCheckpoint point
        || MathF.Abs(point.ZoneGreenValue - canvas.CurrentZoneGreenValue) < SameZone;

    protected override bool IsCheckpointHit(
        CanvasEvaluationCheckpoint checkpoint,
        Vector2 hitPosition,
        float squareMagnitudeBrushRadius,
        object? pointID
    ) => IsCheckpointAValidHit(checkpoint) && base.IsCheckpointHit(checkpoint, hitPosition, squareMagnitudeBrushRadius, pointID);
}
