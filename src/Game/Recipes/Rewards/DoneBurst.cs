namespace Corvel.QZB;

/// <summary>Rays that open and stars that fly off; then it is gone.</summary>
public class DoneBurst : Component
{
    const float StarTime = 0.5f;
    const float StarWay = 150;
    const float FadeFrom = 0.24f;
    const float BurstTime = 0.36f;
    static readonly (float Until, string Picture)[] s_rays =
    [
        (0.06f, "DoneBurst1"),
        (0.14f, "DoneBurst2"),
        (FadeFrom, "DoneBurst3"),
        (BurstTime, "DoneBurst4"),
    ];

    public CorvelSprite? m_Rays;
    public CorvelSprite[] m_Stars = [];
    float _time;
    int _shown;

    protected override void OnWake() => Show();

    protected override void OnFrame()
    {
        if (PauseManager.Instance.IsPaused)
            return;
        _time += Time.Delta;
        if (_time >= StarTime)
            Destroy(Owner);
        else
            Show();
    }

    void Show()
    {
        ShowRays();
        float share = _time / StarTime;
        for (int i = 0; i < m_Stars.Length; i++)
        {
            float angle = (0.25f + (i + 0.2f) / m_Stars.Length) * MathF.Tau;
            float way = StarWay * MathF.Sqrt(share);
            var star = m_Stars[i].Transform;
            star.LocalPosition = new Vector3(MathF.Cos(angle) * way, MathF.Sin(angle) * way, star.LocalPosition.Z);
            star.LocalEuler = new Vector3(0, 0, (i - 1) * 90 * share);
            m_Stars[i].Alpha = 1 - share * share;
        }
    }

    void ShowRays()
    {
        if (m_Rays == null)
            return;
        while (_shown < s_rays.Length - 1 && _time >= s_rays[_shown].Until)
            m_Rays.SwitchSprite(s_rays[++_shown].Picture);
        m_Rays.Alpha = 1 - Numbers.Clamp01((_time - FadeFrom) / (BurstTime - FadeFrom));
    }
}
