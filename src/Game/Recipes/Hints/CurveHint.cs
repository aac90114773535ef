namespace Corvel.QZB;

/// <summary>A drawn gesture; only one of them shows at a time.</summary>
public class CurveHint : HintAnimation
{
    public const string HINT_ANIMATION_NAME = "CurveHint";
    public const float HINT_APPEAR_TIME = 0.5f;

    static CurveHint? s_active;

    public string m_HintAnimationName = HINT_ANIMATION_NAME;
    public ClipPlayer? m_Animation;
    public Renderer? m_Sprite;

    public bool IsActiveHint => ReferenceEquals(s_active, this);

    void FadeTo(float alpha)
    {
        if (m_Sprite != null && m_Sprite.OwnMaterial is { } material)
            Tweens.Fade(material, alpha, HINT_APPEAR_TIME).With(this);
    }

    public override void ShowItems()
    {
        if (m_Sprite == null || s_active != null)
            return;
        s_active = this;
        FadeTo(1);
        m_Animation.Live?.Play(m_HintAnimationName);
    }

    public override void HideItems()
    {
        if (IsActiveHint)
            s_active = null;
        FadeTo(0);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_Animation = null;
        m_Sprite = null;
    }
}
