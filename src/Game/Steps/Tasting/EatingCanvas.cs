using Corvel.Gameplay.Drawing;
using Corvel.Gameplay.Drawing.Evaluation;

namespace Corvel.QZB;

/// <summary>Every tap on the food is a bite.</summary>
public class EatingCanvas : TouchableCanvas
{
    /// <summary>How large the stamps are that erase what is gone, in squares of the evaluation.</summary>
    const float CrumbSize = 2;
    const float ToothSize = 4;
    const int ToothEvery = 5;

    public Crumbs? m_Crumbs;
    public Texture[] m_EatingBrushes = [];
    public CanvasEvaluation? m_Evaluation;
    public SoundClip[] m_EatingSFX = [];
    SceneObject? m_Eatable;
    int m_NextEatingSFXToPlay;

    public static TargetTexture CreateCustomCanvasTexture(int width, int height) => new(width, height);

    protected override void OnWake()
    {
        base.OnWake();
        if (ShouldAutomaticallyCreateCanvasTexture)
        {
            CanvasTexture = CreateCustomCanvasTexture(CanvasSize, CanvasSize);
            Clear();
        }
        Renderer.Live?.Transform.LocalScale = new(CanvasSize * (CameraManager.Instance.MainCamera?.Aspect ?? 1), CanvasSize, 1);
    }

    protected override void OnStart()
    {
        base.OnStart();
        m_Evaluation.Live?.RegisterObserver(this);
        Clear();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_Evaluation.Live?.UnregisterObserver(this);
        m_Evaluation = null;
        m_Crumbs = null;
        m_Eatable = null;
    }

    public void Enable(SceneObject? eatable)
    {
        m_Eatable = eatable;
        m_Evaluation.Live?.Reset();
        IsEnabled = true;
    }

    public void Disable() => IsEnabled = false;

    public void GenerateReadableTextureCheckpoints(Renderer renderer, string textureName) =>
        m_Evaluation?.GenerateReadableTextureCheckpoints(renderer, textureName, false, true);

    public void GenerateDynamicCheckpoints()
    {
        if (m_Eatable != null)
            m_Evaluation?.GenerateDynamicCheckpoints(m_Eatable, Layers.ByName("Eatable"));
    }

    public override bool OnTouchBegan(TouchEvent evt)
    {
        if (!IsEnabled || CameraManager.Instance.MainCamera is not { } camera)
            return false;
        if (m_EatingBrushes.Length > 0)
            BrushTexture = m_EatingBrushes[Random.Range(0, m_EatingBrushes.Length)];
        var at = camera.ScreenToWorld((Vector3)evt.Position) with { Z = m_Crumbs?.Transform.Position.Z ?? 0 };
        if (m_Evaluation is FoodEvaluation { IsCompleted: false } left && left.FindBite(at) is { } edge)
        {
            at = new Vector3(edge.X, edge.Y, at.Z);
            var onScreen = camera.WorldToScreen(at);
            evt = evt with { Position = new Vector2(onScreen.X, onScreen.Y) };
        }
        if (m_Evaluation != null && !m_Evaluation.TestHits(at, at, null, true))
            return false;
        if (m_Crumbs != null)
        {
            m_Crumbs.Transform.Position = at;
            if (m_Eatable != null)
                m_Crumbs.Explode();
        }
        if (m_EatingSFX.Length > 0)
            AudioManager.Instance?.PlaySFX(m_EatingSFX[m_NextEatingSFXToPlay++ % m_EatingSFX.Length]);
        bool isBitten = base.OnTouchBegan(evt);
        if (m_Evaluation is FoodEvaluation { IsCompleted: false } food)
            Erase(food.TakeLoosePieces(), food.Interval, camera);
        return isBitten;
    }

    /// <summary>Now and then a larger stamp: teeth leave no straight line.</summary>
    void Erase(IReadOnlyList<Vector2> squares, float size, Camera camera)
    {
        if (Renderer == null || BrushTexture == null)
            return;
        float bite = BrushScale;
        for (int i = 0; i < squares.Count; i++)
        {
            BrushScale = (i % ToothEvery == 0 ? ToothSize : CrumbSize) * size / BrushTexture.Width;
            var at = WorldPositionToTexturePosition((Vector3)squares[i], camera, out _);
            RenderLine(at, at);
        }
        BrushScale = bite;
    }

    public override void OnTouchMoved(TouchEvent evt) { }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (m_Evaluation == null || !ReferenceEquals(subject, m_Evaluation) || m_Evaluation.Percentage < 1)
            return;
        Clear(Color.White);
        NotifyObservers(m_Evaluation);
    }
}
