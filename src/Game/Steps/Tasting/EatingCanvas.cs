/*
 * Turns the start of a touch into one bite. TryBite converts the screen point to the world and
 * lets the evaluation decide where the bite falls, then sends crumbs and a sound to match. The
 * canvas also observes the evaluation and, once that is completed, notifies its own observers with
 * it, which is how EatStepView learns that the food is gone. Enable must come before the first
 * bite, as touches are refused until then.
 */
using Corvel.Gameplay.Drawing;

namespace Corvel.QZB;

/// <summary>Every tap on the food is a bite.</summary>
public class EatingCanvas : TouchableCanvas
{
    public Crumbs? m_Crumbs;

    /// <summary>The shapes that teeth leave.</summary>
    public Texture[] m_EatingBrushes = [];
    public FoodEvaluation? m_Evaluation;
    public SoundClip[] m_EatingSFX = [];
    int m_NextEatingSFXToPlay;

    protected override void OnWake()
    {
        base.OnWake();
        // Widened to the shape of the screen: a size of 10 at an aspect of 1.5 gives 15 by 10.
        // Without a camera it stays square.
        Renderer.Live?.Transform.LocalScale = new(CanvasSize * (CameraManager.Instance.MainCamera?.Aspect ?? 1), CanvasSize, 1);
    }

    protected override void OnStart()
    {
        base.OnStart();
        m_Evaluation.Live?.RegisterObserver(this);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_Evaluation.Live?.UnregisterObserver(this);
        m_Evaluation = null;
        m_Crumbs = null;
    }

    public void Enable()
    {
        m_Evaluation.Live?.Reset();
        IsEnabled = true;
    }

    public void Disable() => IsEnabled = false;

    public void GenerateReadableTextureCheckpoints(Renderer renderer, string textureName) =>
        m_Evaluation?.GenerateReadableTextureCheckpoints(renderer, textureName, false, true);

    /// <summary>
    /// The order matters: a disabled canvas takes no bite, and the base hears only of touches that
    /// bit something.
    /// </summary>
    public override bool OnTouchBegan(TouchEvent evt) => IsEnabled && TryBite(evt.Position) && base.OnTouchBegan(evt);

    /// <summary>
    /// Left empty so that dragging adds nothing to the bite made when the touch began.
    /// </summary>
    public override void OnTouchMoved(TouchEvent evt) { }

    bool TryBite(Vector2 onScreen)
    {
        if (m_Evaluation == null || CameraManager.Instance.MainCamera is not { } camera)
            return false;
        var teeth = m_EatingBrushes.Length > 0 ? m_EatingBrushes[Random.Range(0, m_EatingBrushes.Length)] : Texture.White;
        // Null means that nothing was bitten, so there are no crumbs, no sound and no accepted
        // touch.
        if (m_Evaluation.BiteAt((Vector2)camera.ScreenToWorld((Vector3)onScreen), teeth) is not { } bite)
            return false;
        if (m_Crumbs != null)
        {
            // Only X and Y follow the bite; the crumbs keep their own depth.
            m_Crumbs.Transform.Position = new Vector3(bite.Place.X, bite.Place.Y, m_Crumbs.Transform.Position.Z);
            m_Crumbs.Explode(bite.Colors);
        }
        // The clips take turns: with three of them the order is 0, 1, 2, 0.
        if (m_EatingSFX.Length > 0)
            AudioManager.Instance?.PlaySFX(m_EatingSFX[m_NextEatingSFXToPlay++ % m_EatingSFX.Length]);
        return true;
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (m_Evaluation != null && ReferenceEquals(subject, m_Evaluation) && m_Evaluation.IsCompleted)
            NotifyObservers(m_Evaluation);
    }
}
