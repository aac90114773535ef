/*
 * Plays the scene in which the lunchbox is taken from the counter and then opens the school yard.
 * OnBegin locks input, prepares lunch and the box, and starts Yuzette's animation. Its event calls
 * Take, which hangs the box on her anchor, and its end finishes the phase, so that OnEnd triggers
 * the way to the yard.
 */
using Corvel.QZB.Inputs;

namespace Corvel.QZB;

/// <summary>Yuzette takes the packed lunchbox and goes out with it.</summary>
public class GrabLunchboxState : CafeteriaState
{
    const string BoxFolder = "Prefabs/Cafeteria/";
    const float TakesItAt = 0.9f;

    public SceneObject? m_LunchboxAnchor;
    public SceneObject? m_CounterAnchor;

    [Authored]
    SceneObject[] _objectsToDeactivate = [];

    readonly InputLock _lock = new("GrabLunchbox");
    QZLunchbox? _lunchbox;

    /// <summary>What she is going to find: the packed lunchbox on an empty counter.</summary>
    public void Prepare()
    {
        foreach (var o in _objectsToDeactivate)
            o.Live?.Active = false;
        // Prepare may run ahead of the scene and runs again from Init; a box that is already there
        // is kept and not shifted twice.
        if (_lunchbox != null)
            return;
        if (m_CounterAnchor != null)
            _lunchbox = LunchboxBuilder.LoadPacked(BoxFolder, m_CounterAnchor.Transform);
        if (_lunchbox != null)
        {
            _lunchbox.m_ScalingParent = m_CounterAnchor!.Transform;
            _lunchbox.SetMaskSize();
        }
        // Puts the handle where the box's origin was: with the origin at 100 and the handle at
        // 130, the box moves by -30 to 70 and the handle comes to 100.
        if (_lunchbox?.HandleAnchor is { } handle)
            _lunchbox.Transform.Position += _lunchbox.Transform.Position - handle.Position;
    }

    protected override void Init()
    {
        Prepare();
        if (AudioManager.Instance is not { } audio)
            return;
        audio.SetMusicAsLooping(false);
        audio.PlayMusic("QZLUNCHBOX_IG_JINGLE_PickingUpAtCafetaria");
        audio.PlaySFX("Cafeteria/QZLUNCHBOX_CAF_SFX_FootstepsAfterGift");
    }

    public override void OnBegin()
    {
        // A dialog in between would open the yard in the morning, and the child would never eat.
        _lock.IsOn = true;
        RecipeManager.Instance.PrepareLunch();
        Init();
        base.OnBegin();
        if (m_CafeteriaContext!.YuzetteAnimation is not { } yuzette)
        {
            // Without Yuzette there is no animation to wait for, and OnEnd still opens the yard.
            StartEndPhase();
            return;
        }
        yuzette.CurrentAnimationEvent(YuzetteAnimationConstants.CAFETERIA_GO_LUNCHBOX, TakesItAt, Take);
        yuzette.Play(YuzetteAnimationConstants.CAFETERIA_GO_LUNCHBOX, StartEndPhase);
    }

    void Take()
    {
        if (_lunchbox != null && m_LunchboxAnchor != null)
            _lunchbox.Owner.MoveUnder(m_LunchboxAnchor);
    }

    public override void OnEnd()
    {
        base.OnEnd();
        FlowManager.Instance.TriggerAction(GameConstants.GO_TO_SCHOOL_YARD_ACTION);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        // Released here and not in OnEnd, so input stays locked while the flow changes to the
        // yard.
        _lock.IsOn = false;
    }
}
