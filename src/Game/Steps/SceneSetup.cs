namespace Corvel.QZB;

/// <summary>One arrangement of a step's scene; the step picks it by its place in the list.</summary>
public class SceneSetup : Component
{
    const float SteamAwayTime = 0.25f;
    const float WipeTime = 0.5f;

    public SceneObject? m_Background;

    /// <summary>Here stands, small, what was made before and is not needed now.</summary>
    public Transform? m_WaitingPlace;

    /// <summary>Lies on the table in this step only.</summary>
    [Authored]
    CorvelSprite? _litter;

    protected override void OnEnabled()
    {
        EnableBackground(true);
        foreach (var steam in Steam)
            steam.Color = steam.Color.WithAlpha(1);
    }

    protected override void OnDisabled() => EnableBackground(false);

    public virtual void EnableBackground(bool enabled) => m_Background.Live?.Active = enabled;

    /// <summary>The dish leaves; its steam does not stay in the air, nor its litter on the table.</summary>
    public void ClearAway()
    {
        foreach (var steam in Steam)
            Tweens.Fade(steam, 0, SteamAwayTime).With(this);
        if (_litter is { IsDestroyed: false } litter)
            Tweens.Value(litter.Alpha, 0, WipeTime, alpha => litter.Alpha = alpha, litter);
    }

    IEnumerable<Material> Steam =>
        from particles in m_Background.Live?.GetAllInChildren<Particles>(true) ?? []
        where particles.OwnMaterial is not null
        select particles.OwnMaterial;
}
