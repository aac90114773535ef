namespace Corvel.QZB;

/// <summary>On a table that is seen from above a bowl shows its opening. As it tips, this fades and its side comes into sight.</summary>
public class SeenFromAbove : Component
{
    const float GoneAt = 14; // degrees

    [Authored]
    Transform? _tipping;

    IReadOnlyList<CorvelSprite> _pictures = [];
    float _alpha = 1;

    protected override void OnStart() => _pictures = GetAllInChildren<CorvelSprite>();

    protected override void OnLateFrame()
    {
        float turned = MathF.Abs(MathF.IEEERemainder(_tipping?.LocalAngle ?? 0, 360));
        float alpha = 1 - Numbers.Clamp01(turned / GoneAt);
        if (alpha == _alpha)
            return;
        _alpha = alpha;
        foreach (var picture in _pictures)
            picture.Alpha = alpha;
    }
}
