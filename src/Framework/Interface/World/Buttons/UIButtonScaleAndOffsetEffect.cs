/*
 * Adds a shift to the scaling press effect, counted from a place of rest that is taken at the
 * moment _setupTiming names. The base class's fire, cancel and reset reach OnButtonUp by virtual
 * call and so bring the object back too.
 */
namespace Corvel.UI.Components.UIButtonEffects;

public class UIButtonScaleAndOffsetEffect : UIButtonScaleEffect
{
    /// <summary>When the object's place of rest is taken: some are moved into place after they were made.</summary>
    public enum SetupTiming
    {
        Creation,
        FirstFrame,
        LateStart,
    }

    [Authored]
    Vector3 _offset;

    [Authored]
    SetupTiming _setupTiming;

    /// <summary>
    /// Null until Remember has run; a press before that scales the object but does not move it.
    /// </summary>
    Vector3? _initialPosition;

    protected override void OnWake()
    {
        base.OnWake();
        if (_setupTiming == SetupTiming.Creation)
            Remember();
    }

    protected override void OnStart()
    {
        if (_setupTiming == SetupTiming.FirstFrame)
            Remember();
        else if (_setupTiming == SetupTiming.LateStart)
            DelayCall.ByOneFrame(Remember);
    }

    void Remember()
    {
        if (GameObjectToEffect != null)
            _initialPosition = GameObjectToEffect.Transform.LocalPosition;
    }

    /// <summary>
    /// With rest at x 10, a way of 3 gives 13 however often it is called, and the default way gives
    /// 10.
    /// </summary>
    void MoveBy(Vector3 way)
    {
        if (_initialPosition is { } place)
            GameObjectToEffect.Live?.Transform.LocalPosition = place + way;
    }

    public override void OnButtonDown()
    {
        MoveBy(_offset);
        base.OnButtonDown();
    }

    public override void OnButtonUp()
    {
        MoveBy(default);
        base.OnButtonUp();
    }
}
