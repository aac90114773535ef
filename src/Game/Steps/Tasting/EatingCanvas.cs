using Corvel.Gameplay.Drawing;
using Corvel.Gameplay.Drawing.Evaluation;

namespace Corvel.QZB;

/// <summary>Every tap on the food is a bite.</summary>
public class EatingCanvas : TouchableCanvas
{
    /// <summary>Who taps where nothing is left bites what lies next to it.</summary>
    const float Reach = 200;

    /// <summary>A piece smaller than this part of the dish is a crumb.</summary>
    const int LeastPart = 12;
    const float RimWidth = 50;

    public Crumbs? m_Crumbs;
    public Texture[] m_EatingBrushes = [];
    public CanvasEvaluation? m_Evaluation;
    public SoundClip[] m_EatingSFX = [];
    SceneObject? m_Eatable;
    int m_NextEatingSFXToPlay;
    readonly HashSet<Vector2> _bare = [];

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
        _bare.Clear();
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
        var bite = new Vector2(at.X, at.Y);
        if (m_Evaluation != null && !m_Evaluation.TestHits(bite, bite, null, true))
        {
            if (m_Evaluation.IsCompleted || m_Evaluation.NearestOpenPoint(bite, Reach) is not { } food)
                return false;
            at = new Vector3(food.X, food.Y, at.Z);
            var onScreen = camera.WorldToScreen(at);
            evt = evt with { Position = new Vector2(onScreen.X, onScreen.Y) };
            m_Evaluation.TestHits(food, food, null, true);
        }
        if (m_Crumbs != null)
        {
            m_Crumbs.Transform.Position = at;
            if (m_Eatable != null)
                m_Crumbs.Explode();
        }
        if (m_EatingSFX.Length > 0)
            AudioManager.Instance?.PlaySFX(m_EatingSFX[m_NextEatingSFXToPlay++ % m_EatingSFX.Length]);
        bool isBitten = base.OnTouchBegan(evt);
        if (m_Evaluation is { IsCompleted: false })
            TakeCrumbs(m_Evaluation, camera);
        return isBitten;
    }

    /// <summary>Nothing hangs in the air: small pieces and rims that a bite has cut off go with it.</summary>
    void TakeCrumbs(CanvasEvaluation food, Camera camera)
    {
        food.HitIslands(food.CheckPointCount / LeastPart);
        foreach (var at in food.BarePoints(RimWidth))
            if (_bare.Add(at) && WorldPositionToTexturePosition((Vector3)at, camera, out _) is var place)
                RenderLine(place, place);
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
