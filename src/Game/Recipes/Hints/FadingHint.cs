/*
 * Breathes a black sheet between clear and dark: StartHint and StopHint set the offer, and the
 * loop in Help gives Move its time.
 */
namespace Corvel.QZB;

/// <summary>A dark sheet that breathes.</summary>
public class FadingHint : Help
{
    public const float HINT_MAX_ALPHA_VALUE = 0.3921568691730499f;
    public Renderer? m_Hint;

    public Renderer? Target => m_Hint;
    protected override float FirstWait => 0;

    public void StartHint() => IsOffered = true;

    public void StopHint()
    {
        IsOffered = false;
        BeginAnew();
    }

    protected override void Appear() { }

    protected override void Disappear() => Darken(0);

    /// <summary>
    /// The sine's absolute value makes one breath last π seconds, darkest at about 1.57.
    /// </summary>
    protected override void Move(float time) => Darken(MathF.Abs(MathF.Sin(time) * HINT_MAX_ALPHA_VALUE));

    void Darken(float alpha) => m_Hint.Live?.OwnMaterial?.Color = new Color(0, 0, 0, alpha);

    protected override void OnDestroyed() => m_Hint = null;
}
