namespace Corvel.QZB;

/// <summary>Goes where the knife has to go.</summary>
public class SliceArrow : HintAnimation
{
    [Authored]
    SceneObject? _picture;

    SliceSection? _section;

    /// <summary>At once where the knife has come; who has begun is left alone for a moment.</summary>
    protected override float FirstWait => _section is { IsBegun: true } ? SliceSection.HINT_RESET_TIME : 0;

    protected override float TimeBetween => SliceSection.HINT_RESET_TIME;

    public void Lead(SliceSection section)
    {
        _section = section;
        ShowWhile(() => section is { IsDestroyed: false, IsKnifeAwaited: true });
    }

    public override void ShowItems()
    {
        m_AnimationDuration = _section!.FindWay(Transform);
        _picture.Live?.Active = true;
    }

    public override void UpdateAnimation() => _section!.ShowWay(Transform, m_AnimTimer / m_AnimationDuration);

    public override void HideItems()
    {
        _picture.Live?.Active = false;
        _section.Live?.ShowLine(false);
    }
}
