namespace Corvel.QZB;

/// <summary>Coals glow with the heat, and what burns goes up in smoke.</summary>
public class Grill : PushButtonApplianceTool
{
    [Authored]
    Transform? _grillCenterAnchor;

    [Authored]
    CorvelSprite? _coals;

    [Authored]
    Particles? _smokePoof;

    [Authored]
    SoundClip? _greenSFX;

    [Authored]
    SoundClip? _redSFX;

    [Authored]
    SoundClip? _cookEndSFX;

    bool _hasPlayedGreenSFX;
    bool _hasPlayedRedSFX;

    /// <summary>Where the food lies.</summary>
    public Transform? GrillCenterAnchor => _grillCenterAnchor;

    protected override void OnWake()
    {
        base.OnWake();
        m_DessertAnchor = GrillCenterAnchor;
        Glow(0);
    }

    void Glow(float heat) => _coals.Live?.Alpha = heat;

    public override void Reset()
    {
        CookableRatioUpdate.Send(0, false, false, 1);
        _smokePoof.Live?.Clear();
        _hasPlayedGreenSFX = _hasPlayedRedSFX = false;
        base.Reset();
    }

    protected override void OnCompletionRatioUpdated()
    {
        base.OnCompletionRatioUpdated();
        Glow(CompletionRatio);
        TellFood();
    }

    protected override void SetState(State state)
    {
        base.SetState(state);
        if (CurrentState is State.Success or State.Ok)
            PlayOnce(_greenSFX, ref _hasPlayedGreenSFX);
        else if (CurrentState is State.Failing or State.Fail)
            PlayOnce(_redSFX, ref _hasPlayedRedSFX);
    }

    static void PlayOnce(SoundClip? clip, ref bool hasPlayed)
    {
        if (!hasPlayed)
            Play(clip);
        hasPlayed = true;
    }

    protected override void OnButtonReleased()
    {
        base.OnButtonReleased();
        Play(_cookEndSFX);
    }

    protected override void PlayFailAnimation() => _smokePoof.Live?.Play();
}
