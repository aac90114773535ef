namespace Corvel.QZB;

/// <summary>
/// On a table that is seen from above a bowl shows its opening. As it tips, this turns along and takes on the outline of the bowl's side,
/// which then takes its place.
/// </summary>
public class SeenFromAbove : Component
{
    const float GoneAt = 14; // degrees

    [Authored]
    Transform? _tipping;

    /// <summary>Where and how flat the opening is when the side takes its place.</summary>
    [Authored]
    Transform? _tipped;

    [Authored]
    CorvelSprite? _shadow;

    [Authored]
    CorvelSprite[] _side = [];

    IReadOnlyList<CorvelSprite> _opening = [];
    Vector3 _place;
    Vector3 _size;
    float _way = -1;

    protected override void OnStart()
    {
        _opening = GetAllInChildren<CorvelSprite>();
        (_place, _size) = (Transform.LocalPosition, Transform.LocalScale);
    }

    protected override void OnLateFrame()
    {
        float turned = MathF.IEEERemainder(_tipping?.LocalAngle ?? 0, 360);
        float way = Numbers.Clamp01(MathF.Abs(turned) / GoneAt);
        if (way == _way)
            return;
        _way = way;
        Transform.LocalAngle = turned;
        if (_tipped != null)
        {
            Transform.LocalPosition = Vector3.Lerp(_place, _tipped.LocalPosition, way);
            Transform.LocalScale = Vector3.Lerp(_size, _tipped.LocalScale, way);
        }
        bool isOpeningSeen = way < 1; // never both: they would show through each other
        foreach (var drawing in _opening)
            drawing.Alpha = isOpeningSeen ? 1 : 0;
        foreach (var drawing in _side)
            drawing.Alpha = isOpeningSeen ? 0 : 1;
        _shadow.Live?.Alpha = 1 - way;
    }
}
