using Corvel.Animations.Interpolation;
using Timer = Corvel.Utilities.Timer;

namespace Corvel.QZB;

/// <summary>Food that falls piece after piece, each to its own place in a layer.</summary>
public class NoParticlesSystemDroppableIngredients : LunchboxDroppableItem
{
    const string CLONE_TAG = "(Clone)";
    const string IngredientLayerTag = "IngredientLayer";
    const float FallingIngredientZOffset = -50;
    const float LandedDepth = 100;
    const float LargestTurn = 270;
    const float RestAfterLanding = 0.5f;

    [Authored]
    SceneObject? _sourceIngredientLayer;

    float m_FallingTime;
    float m_DropHeight;
    List<(SceneObject Destination, SceneObject Falling)> m_DroppableIngredients = [];
    int m_NbIngredientsToDropToComplete;
    int m_NbIngredientsDropped;
    Timer? m_DropIntervalTimer;
    SceneObject? m_SourceIngredientLayer;

    static string NameOf(SceneObject o) => o.Name.Replace(CLONE_TAG, "", StringComparison.Ordinal);

    public override void Init(Vector3 target, float width, Transform? parent)
    {
        (Transform.LocalPosition, m_DropHeight) = (new(0, 0, FallingIngredientZOffset), ScreenEdges.Top);
        m_SourceIngredientLayer = SceneObject.FindByTag(IngredientLayerTag).Find(o => NameOf(o) == NameOf(Owner))
            ?? (_sourceIngredientLayer == null ? null : Copy(_sourceIngredientLayer));
        if (m_SourceIngredientLayer?.Get<IngredientLayer>() is not { } layer)
            return;
        if (parent != null)
        {
            layer.Owner.MoveUnder(parent.Owner, keepWorld: false);
            (layer.Transform.LocalPosition, layer.Transform.LocalScale) = (Vector3.Zero, Vector3.One);
        }
        m_FallingTime = layer.m_SpriteRevealInterval;
        foreach (var sprite in layer.m_LayerSprites)
            if (sprite != null)
                Prepare(sprite);
        m_NbIngredientsToDropToComplete = m_DroppableIngredients.Count;
    }

    void Prepare(CorvelSprite sprite)
    {
        var destination = new SceneObject($"Destination_{m_DroppableIngredients.Count}");
        CopyTransforms(destination, sprite.Transform);
        destination.MoveUnder(Owner, keepWorld: false);
        sprite.Owner.MoveUnder(Owner, keepWorld: false);
        sprite.Transform.LocalScale = destination.Transform.WorldScale;
        sprite.Transform.Position += new Vector3(0, m_DropHeight);
        sprite.Transform.LocalAngle = Random.Range(0, LargestTurn);
        sprite.MeshRenderer?.Enabled = true;
        sprite.Owner.Active = false;
        m_DroppableIngredients.Add((destination, sprite.Owner));
    }

    protected virtual void CopyTransforms(SceneObject destination, Transform source) =>
        (destination.Transform.Position, destination.Transform.LocalScale, destination.Transform.Rotation) = (
            source.Position,
            source.WorldScale,
            source.Rotation
        );

    protected override void SetParticleSystemWidth(float maxWidth) { }

    public override void StartDropping()
    {
        if (m_IsDropping)
        {
            Log.Warning("Trying to Start dropping ingredients but it's already been started");
            return;
        }
        m_IsDropping = true;
        DropNextIngredient();
        PlayDropSound();
    }

    protected override void OnFrame()
    {
        if (!m_IsDropping || PauseManager.Instance.IsPaused || m_DropIntervalTimer is not { } timer)
            return;
        timer.Update();
        if (timer.IsDone)
            DropNextIngredient();
    }

    protected virtual void DropNextIngredient()
    {
        if (m_NbIngredientsDropped >= m_DroppableIngredients.Count)
            return;
        var (destination, falling) = m_DroppableIngredients[m_NbIngredientsDropped++];
        falling.Active = true;
        var to = destination.Transform;
        var fall = InterpolationAnimation.InterpolateObject(
            falling,
            to.Position,
            to.Euler,
            to.LocalScale,
            m_FallingTime,
            InterpolationEaseInOutType.Linear,
            OnDropInterpolationCompleted
        );
        fall.IsLocal = false;
        fall.StartAnimation();
        (m_DropIntervalTimer ??= new Timer(m_FallingTime)).Start();
    }

    protected virtual void OnDropInterpolationCompleted(SceneObject landed)
    {
        if (m_SourceIngredientLayer is not { IsDestroyed: false } layer)
            return;
        landed.MoveUnder(layer);
        landed.Transform.Position = landed.Transform.Position.WithZ(
            landed.Transform.LocalPosition.Z + LandedDepth + 2 * layer.Transform.Position.Z
        );
        if (--m_NbIngredientsToDropToComplete == 0)
            Tweens.Call(RestAfterLanding, OnDropCompleted).With(this);
    }

    protected override void OnDropCompleted()
    {
        base.OnDropCompleted();
        CleanUp();
    }

    public override void StopDropping()
    {
        m_DropIntervalTimer?.Pause();
        base.StopDropping();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        CleanUp();
    }

    void CleanUp()
    {
        m_DropIntervalTimer?.Stop();
        m_DropIntervalTimer = null;
        m_DroppableIngredients = [];
    }
}
