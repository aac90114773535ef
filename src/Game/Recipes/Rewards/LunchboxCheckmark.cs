using Timer = Corvel.Utilities.Timer;

namespace Corvel.QZB;

/// <summary>A badge that flies in, plays its clip and flies out again.</summary>
public class LunchboxCheckmark : Checkmark
{
    public float m_TransitionAnimationDuration = 0.5f;
    public Ease m_MoveEaseType = Ease.Linear;
    public Ease m_ScaleEaseType = Ease.OutSine;
    public ClipPlayer? m_Animation;
    public string[] m_AnimationNames = [];
    readonly Timer m_AnimationTimer = new() { IsHandlingPauseManager = true };

    public override void Show(OnCheckMarkDisappeared? onCheckMarkDisappeared)
    {
        m_OnCheckMarkDisappeared = onCheckMarkDisappeared;
        m_AnimationTimer.Stop(); // of a showing that this one interrupts
        (Transform.Position, Transform.LocalScale) = (GetHiddenPosition(), default);
        Fly(new Vector3(0, 0, Transform.Position.Z), Vector3.One, OnShown);
        AudioManager.Instance?.PlaySFX(m_CheckmarkSFX);
    }

    void Fly(Vector3 to, Vector3 scale, Action done)
    {
        Tweens.Kill(Transform);
        Tweens.Move(Transform, to, m_TransitionAnimationDuration).Ease(m_MoveEaseType).Done(done);
        Tweens.Scale(Transform, scale, m_TransitionAnimationDuration).Ease(m_ScaleEaseType);
    }

    void OnShown()
    {
        PlayAnimation();
        m_IsShowing = true;
        m_IsFading = false;
        m_Timer = ShowingTime;
        SetAlpha(1);
    }

    public void PlayAnimation()
    {
        float length = 0;
        if (m_Animation == null)
            Log.Error("m_Animation is null.", this);
        else if (
            (
                m_AnimationNames.Length > 0
                    ? m_Animation[m_AnimationNames[Random.Range(0, m_AnimationNames.Length)]]
                    : m_Animation.DefaultState
            ) is
            { } clip
        )
        {
            m_Animation.Play(clip.Name);
            length = clip.Length;
        }
        // Also without a clip: somebody waits for the callback.
        m_AnimationTimer.OnDone = FlyOut;
        m_AnimationTimer.Start(length);
    }

    void FlyOut() => Fly(GetHiddenPosition(), new Vector3(0, 0, 1), Tell);

    protected override void OnFrame() => m_AnimationTimer.Update();

    /// <summary>Outside the picture, wherever it is.</summary>
    public Vector3 GetHiddenPosition()
    {
        var extents = GetCombinedRendererBounds().Extents;
        return new Vector3(2 * extents.X + Window.Width, 2 * extents.Y + Window.Height, Transform.Position.Z);
    }

    public Box GetCombinedRendererBounds()
    {
        var all = GetAllInChildren<Renderer>();
        if (all.Count == 0)
            return default;
        var bounds = all[0].Bounds;
        foreach (var renderer in all)
            bounds.Enclose(renderer.Bounds);
        return bounds;
    }
}
