namespace Corvel.QZB;

/// <summary>Lies on a dish while its upper part hovers over it.</summary>
public class ShadowOfLid : Component
{
    const float Darkness = 0.6f;
    const float Touching = 4;
    const float Near = 240;
    const float Far = 420;

    [Authored]
    Transform? _lid;

    [Authored]
    Transform? _closed;

    CorvelSprite? _picture;

    protected override void OnWake() => _picture = Get<CorvelSprite>();

    protected override void OnLateFrame()
    {
        if (_lid == null || _closed == null || _picture == null)
            return;
        float height = _lid.LocalPosition.Y - _closed.LocalPosition.Y;
        bool isSeen = height >= Touching && _lid.Get<RecipeItemAnchor>() is not { IsAvailable: true };
        _picture.Alpha = !isSeen ? 0 : Darkness * Numbers.Clamp01((Far - height) / (Far - Near));
    }
}
