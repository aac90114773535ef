namespace Corvel.QZB;

/// <summary>On a table that is seen from above a bowl shows its opening. As it tips, this fades and its side comes into sight.</summary>
public class SeenFromAbove : Component
{
    const float GoneAt = 14; // degrees

    [Authored]
    Transform? _tipping;

    [Authored]
    CorvelSprite[] _side = [];

    IReadOnlyList<CorvelSprite> _opening = [];
    float _alpha = -1;

    protected override void OnStart() => _opening = GetAllInChildren<CorvelSprite>();

    protected override void OnLateFrame()
    {
        float turned = MathF.Abs(MathF.IEEERemainder(_tipping?.LocalAngle ?? 0, 360));
        float alpha = 1 - Numbers.Clamp01(turned / GoneAt);
        if (alpha == _alpha)
            return;
        _alpha = alpha;
        foreach (var drawing in _opening)
            drawing.Alpha = alpha;
        foreach (var drawing in _side)
            drawing.Alpha = alpha < 1 ? 1 : 0;
    }
}
