/*
 * Scatters single stamps along a finger's path instead of drawing lines. The base class handles
 * the start of a touch and stamps the first grain; `OnTouchMoved` replaces the base version and
 * adds up the distance per finger until the next grain is due. `Initialize` can hand the texture
 * of a revealing canvas to this material and to the hint.
 */
using Corvel.Gameplay.Drawing;
using Corvel.QZB.Steps.Revealing;

namespace Corvel.QZB;

/// <summary>Each finger sprinkles for itself. Grains lie a little apart, however slowly it goes.</summary>
public class SprinklesCanvas : TouchableCanvas
{
    public const float TOUCH_THRESHOLD = 10;

    public float m_TouchThreshold = TOUCH_THRESHOLD;
    public float m_GameplayScale = 1;
    public bool m_EnabledOnLowEndDevices = true;
    public RevealCanvasHint? m_Hint;
    public RevealingCanvas? m_RevealingCanvas;
    /// <summary>
    /// Texture distance each finger has covered since its last grain, indexed by finger id.
    /// </summary>
    float[] _distancesSinceLastRender = [];

    /// <summary>In any step but its own it is only a picture.</summary>
    public SprinklesCanvas() => (CancelPreviousTouches, IsEnabled) = (false, false);

    public RevealCanvasHint? Hint => m_Hint;
    public bool AllowDrag { get; set; } = true;

    protected override void OnWake()
    {
        base.OnWake();
        // The base call creates `LastCanvasPositions`; equal lengths let one bounds check in
        // `OnTouchMoved` serve both arrays.
        _distancesSinceLastRender = new float[LastCanvasPositions.Length];
    }

    protected override void OnStart()
    {
        base.OnStart();
        if (!m_EnabledOnLowEndDevices && CustomHardwareManager.Instance.IsLowEndDevice())
            Owner.Active = false;
    }

    public void StartHint() => m_Hint.Live?.IsActive = true;

    public void StopHint() => m_Hint.Live?.IsActive = false;

    public void SetPixelPerfectBrushScale(float brushScale)
    {
        if (Renderer == null || Picture is not { } picture)
            return;
        var size = Renderer.Bounds.Size;
        // A picture 512 wide on a renderer whose longer side is 4 has 128 pixels per unit, so a
        // brush scale of 0.5 becomes 64.
        BrushScale = m_GameplayScale * picture.Width / MathF.Max(size.X, size.Y) * brushScale;
    }

    public virtual void Initialize()
    {
        // Reads the texture once, so a later swap on the revealing canvas needs another call.
        if (m_RevealingCanvas?.Renderer?.SharedMaterial is { } icing)
            SetIcingTexture(icing.MainTexture, icing.MainScale);
    }

    public virtual void SetIcingTexture(Texture? texture, Vector2 textureScale)
    {
        if (Renderer?.OwnMaterial is { } material)
        {
            material.SetTexture("_IcingTex", texture);
            material.SetTextureScale("_IcingTex", textureScale);
        }
        m_Hint.Live?.SetTexture(texture, textureScale);
    }

    public override bool OnTouchBegan(TouchEvent evt)
    {
        if (!IsEnabled)
            return false;
        if (evt.FingerId < _distancesSinceLastRender.Length)
            _distancesSinceLastRender[evt.FingerId] = 0;
        return base.OnTouchBegan(evt);
    }

    public override void OnTouchMoved(TouchEvent evt)
    {
        if (!AllowDrag || evt.FingerId >= LastCanvasPositions.Length)
            return;
        // By reference, so that the assignments below change the stored values.
        ref var last = ref LastCanvasPositions[evt.FingerId];
        ref float distance = ref _distancesSinceLastRender[evt.FingerId];
        var at = ToTexturePosition((Vector3)evt.Position, Camera, out bool isInside, evt.FingerId);
        // Outside, nothing is updated; on return the distance counts from the last place inside.
        if (isInside)
        {
            distance += Vector2.Distance(last, at);
            last = at;
            // With a threshold of 10, moves of 6 and 5 make 11 and drop a grain, while exactly 10
            // does not.
            if (distance > m_TouchThreshold)
            {
                RenderLine(at, at);
                distance = 0;
            }
        }
        TellMoved();
    }
}
