using Corvel.Gameplay.Drawing;
using Timer = Corvel.Utilities.Timer;

namespace Corvel.QZB;

/// <summary>The lid under the crayons: lines, glitter, or one heart after the other.</summary>
public class LunchboxCanvas : BrushVisualCanvas
{
    const string LoopingDrawSFX = "LoopingDrawSFX";
    const string Glitter = "Glitter";
    const float HeartDistance = 55;
    const float LongestStep = 10;
    const float ShortStep = 3;
    const float StrokeBegun = 0.1f;
    const float SoundLastsFor = 1;
    const int GlitterStep = 10;
    const int ColorsStep = 3;
    const int FillStep = 20;
    const int Overshoot = 85;

    public string m_ColorID = "";
    public bool m_IgnoreGlitterAudio;
    public SoundClip? m_StartGlitterDrawAudio;
    public SoundClip? m_LoopGlitterDrawAudio;
    public SoundClip? m_EndGlitterDrawAudio;
    public SoundClip? m_StartDrawAudio;
    public SoundClip? m_LoopDrawAudio;
    public SoundClip? m_EndDrawAudio;

    Timer? m_SFXAudioLoopTimer;
    float m_RenderLineDistance;

    /// <summary>How far each finger is from its last heart.</summary>
    float[] _distances = [];
    int _finger;
    bool m_IgnoreRenderDistance = true;

    /// <summary>By any finger; a stroke may begin on the table.</summary>
    public bool WasReached => WereInside.Contains(true);

    protected override void OnWake()
    {
        base.OnWake();
        _distances = new float[TouchManager.Instance.MaxTouchesCount];
        BrushPixelStep = GlitterStep;
        m_SFXAudioLoopTimer = new Timer(SoundLastsFor) { OnDone = TimerStopLoopingSFX };
    }

    protected override void OnFrame()
    {
        if (!PauseManager.Instance.IsPaused)
            m_SFXAudioLoopTimer?.Update();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_SFXAudioLoopTimer = null;
    }

    // ---- how a stroke looks ----

    void SetStroke(int step, float distance)
    {
        BrushPixelStep = step;
        m_RenderLineDistance = distance;
        Array.Clear(_distances);
        m_IgnoreRenderDistance = distance == 0;
    }

    public void SetColorsModeShader() => SetStroke(ColorsStep, 0);

    public void SetGlitterModeShader() => SetStroke(GlitterStep, 0);

    public void SetHeartModeShader() => SetStroke(ColorsStep, HeartDistance);

    public override void RenderLine(Vector2 start, Vector2 end)
    {
        if (m_IgnoreRenderDistance)
            base.RenderLine(start, end);
        else
            RenderHearts(start, end);
    }

    /// <summary>A quick finger moves further than hearts lie apart in one frame, so long lines are gone in small steps.</summary>
    void RenderHearts(Vector2 start, Vector2 end)
    {
        float length = Vector2.Distance(start, end);
        int steps = length <= LongestStep ? 1 : (int)MathF.Ceiling(length / ShortStep);
        for (int i = 1; i <= steps; i++)
            RenderHeart(start + (end - start) * ((float)i / steps), length / steps);
    }

    void RenderHeart(Vector2 at, float length)
    {
        ref float distance = ref _distances[_finger];
        bool isFirst = distance == 0;
        distance += length;
        if (!isFirst && distance < m_RenderLineDistance)
            return;
        base.RenderLine(at, at);
        distance = isFirst ? distance + StrokeBegun : StrokeBegun;
    }

    public void FillCanvas()
    {
        if (BrushTexture is not { } brush || CanvasTexture is not { } picture)
            return;
        int step = BrushPixelStep;
        BrushPixelStep = FillStep;
        float half = BrushScale * brush.Width * 0.5f;
        for (float y = half; y < picture.Height; y += half)
        {
            float from = Random.Range(-Overshoot, 0);
            base.RenderLine(new(from, y), new(picture.Width - from, y));
        }
        BrushPixelStep = step;
    }

    // ---- fingers and their sound ----

    public override bool OnTouchBegan(TouchEvent evt)
    {
        TakeBrush(evt);
        if (IsEnabled)
            StartLoop();
        return base.OnTouchBegan(evt);
    }

    public override void OnTouchMoved(TouchEvent evt)
    {
        TakeBrush(evt);
        base.OnTouchMoved(evt);
        if (!IsEnabled)
            return;
        if (m_SFXAudioLoopTimer is { IsStarted: true, IsDone: false })
            m_SFXAudioLoopTimer.Restart();
        else
            StartLoop();
    }

    public override void OnTouchEnded(TouchEvent evt)
    {
        base.OnTouchEnded(evt);
        TakeBrush(evt);
        _distances[_finger] = 0;
        TimerStopLoopingSFX();
        m_SFXAudioLoopTimer?.Stop();
    }

    void TakeBrush(TouchEvent evt) => _finger = Math.Clamp(evt.FingerId, 0, _distances.Length - 1);

    void StartLoop()
    {
        if (BrushMode == BrushMode.Erase)
            return;
        bool glitters =
            !m_IgnoreGlitterAudio
            && m_StartGlitterDrawAudio != null
            && m_LoopGlitterDrawAudio != null
            && m_EndGlitterDrawAudio != null
            && m_ColorID.Contains(Glitter, StringComparison.Ordinal);
        var (begin, loop, end) = glitters
            ? (m_StartGlitterDrawAudio, m_LoopGlitterDrawAudio, m_EndGlitterDrawAudio)
            : (m_StartDrawAudio, m_LoopDrawAudio, m_EndDrawAudio);
        this.StartLoop(LoopingDrawSFX, begin, loop, end);
        m_SFXAudioLoopTimer!.Start();
    }

    void TimerStopLoopingSFX() => this.StopLoop(LoopingDrawSFX);
}
