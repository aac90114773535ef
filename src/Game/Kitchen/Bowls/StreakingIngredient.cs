namespace Corvel.QZB;

/// <summary>The vortex draws it out while it is stirred in, until it is one with the mixture.</summary>
public abstract class StreakingIngredient : SpecialIngredient
{
    const float GathersBy = 1.6f;
    readonly List<(Transform Thing, Streak[] Parts)> _streaks = [];
    CarriedRound? _vortex;

    protected virtual float MostDrawnOut => 0.045f;
    protected virtual float BlendsFrom => 0.1f;
    protected virtual float BlendsTo => 0.6f;

    protected void GiveToVortex(SceneObject thing)
    {
        _streaks.Add((thing.Transform, [.. thing.GetAllInChildren<CorvelSprite>(true).Select(static part => new Streak(part))]));
        _vortex = GetInParents<CarriedRound>();
    }

    public override void OnMixed(float ratio)
    {
        base.OnMixed(ratio);
        ShowStreaks();
    }

    /// <summary>They also go round while the hand rests.</summary>
    protected override void OnLateFrame()
    {
        if (m_MixedRatio > 0 && m_MixedRatio < BlendsTo)
            ShowStreaks();
    }

    void ShowStreaks()
    {
        float alpha = Numbers.Clamp01((BlendsTo - m_MixedRatio) / (BlendsTo - BlendsFrom));
        float flatness = _vortex.Live?.Flatness ?? 1;
        float drawnOut = MostDrawnOut * MathF.Min(m_MixedRatio, GathersBy * (1 - m_MixedRatio)); // what is left of it would become a thread
        foreach (var (thing, parts) in _streaks)
        foreach (var part in parts)
        {
            part.Alpha = alpha;
            part.DrawOut(Transform, thing.LocalPosition, flatness, drawnOut);
        }
    }
}
