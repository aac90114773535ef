namespace Corvel.Gameplay.Drawing;

/// <summary>A picture to colour in: a stroke stays in the zone where it begins.</summary>
public class ZoneCanvas : TouchableCanvas
{
    public const string ZoneBrushShaderName = "Corvel Studios/Drawing Brushes/Zones";

    public Texture? Zones;
    public Renderer? ZonesRenderer;
    public Shader? OutlineShader;

    public float CurrentZoneGreenValue { get; set; }
    Material? ZoneBrush => CanvasCamera?.BrushMaterial is { } brush && brush.Shader.Name == ZoneBrushShaderName ? brush : null;

    public void SetDrawingZones(Texture zones)
    {
        Zones = zones;
        if (ZonesRenderer != null && OutlineShader is not null)
            ZonesRenderer.OwnMaterial = new Material(OutlineShader) { MainTexture = zones };
        Renderer?.OwnMaterial?.SetTexture("_SrcTex", zones);
        ZoneBrush?.SetFloat("_TexWidth", zones.Width);
        ZoneBrush?.SetFloat("_TexHeight", zones.Height);
    }

    protected override void OnTouchBegan(Vector2 canvasPosition)
    {
        if (Zones is null)
            return;
        CurrentZoneGreenValue = ((Color)Zones[(int)canvasPosition.X, (int)canvasPosition.Y]).G;
        ZoneBrush?.SetFloat("_CurrentZone", CurrentZoneGreenValue);
    }

    public override void ApplyCanvasProperties(Canvas canvas)
    {
        base.ApplyCanvasProperties(canvas);
        if (canvas is ZoneCanvas other)
        {
            Zones = other.Zones;
            ZonesRenderer = other.ZonesRenderer;
            OutlineShader = other.OutlineShader;
        }
    }
}
