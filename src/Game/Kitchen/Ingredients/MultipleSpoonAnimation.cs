namespace Corvel;

/// <summary>A spoon that is filled again after each portion.</summary>
public class MultipleSpoonAnimation : SpoonAnimation
{
    Vector3? _assetOriginalLocalPosition;

    protected override void OnAddAnimationStarted()
    {
        _assetOriginalLocalPosition = m_Asset?.Transform.LocalPosition;
        base.OnAddAnimationStarted();
    }

    protected override void OnAddAnimationEnded()
    {
        base.OnAddAnimationEnded();
        PutBack(); // it fell into the bowl
        EnableAsset(true);
    }

    public void EnableAsset(bool enable)
    {
        m_Asset.Live?.Active = enable;
        foreach (var sprite in m_Sprites)
            sprite.Color = sprite.Color.WithAlpha(1);
    }

    protected override void OnAnimationSequenceEnded()
    {
        base.OnAnimationSequenceEnded();
        PutBack();
    }

    void PutBack()
    {
        if (m_Asset != null && _assetOriginalLocalPosition is { } place)
            m_Asset.Transform.LocalPosition = place;
    }
}
