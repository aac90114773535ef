using System.Collections;
using Corvel.QZB.Hints;

namespace Corvel.QZB;

/// <summary>Knocked against the rim it cracks, and waits over the bowl until the child opens it.</summary>
public class IngredientEgg : IngredientObject
{
    public enum eEggState
    {
        CRACKED,
    }

    public SceneObject? m_EggContent;
    public ClipPlayer? m_EggShellCrackingAnimation;
    public string m_CrackingAnimationName = "";
    public SoundClip? m_CrackingSFX;

    [Authored]
    Hint? _tapHint;

    bool _tapsEnabled;
    StoppableCoroutine? _cracking;

    protected override void OnStart()
    {
        base.OnStart();
        _tapHint.Live?.ShowWhile(() => _tapsEnabled);
    }

    public override void OnValidTouchBegan()
    {
        if (!_tapsEnabled || m_CurrentState != eIngredientObjectState.MOVE_TO_CONTAINER_ANCHOR)
        {
            base.OnValidTouchBegan();
            return;
        }
        _tapsEnabled = false;
        TouchableObject?.IsActive = false;
        NotifyObservers(eEggState.CRACKED);
        UpdateToNextState();
    }

    /// <summary>Before it opens over the bowl, it is knocked against the rim.</summary>
    public override void OnDraggedInsideZone()
    {
        NotifyObservers(eIngredientObjectEvent.DRAG_SUCCESSFUL);
        MoveEggToBowlEdge();
    }

    protected virtual void MoveEggToBowlEdge()
    {
        var zone = m_Bowl!.TopEdgeDraggingZone ?? m_Bowl.m_DraggingZone;
        var rim = zone == null ? Part.Position : zone.Nearest(Part.Position);
        Tweens
            .Move(Part, new Vector3(rim.X, rim.Y, Part.Position.Z), MOVE_TO_START_VELOCITY)
            .BySpeed(MOVE_TO_START_VELOCITY)
            .Ease(Ease.InOutQuad)
            .With(Part)
            .Done(OnReadyToCrack);
    }

    protected virtual void OnReadyToCrack() => CrackEgg();

    protected virtual void CrackEgg()
    {
        if (m_EggShellCrackingAnimation == null)
        {
            UpdateToNextState(eIngredientObjectState.MOVE_TO_CONTAINER_ANCHOR);
            return;
        }
        AudioManager.Instance?.PlaySFX(m_CrackingSFX);
        _cracking = this.StartStoppableCoroutine(
            OnCrackingAnimationEnded(m_EggShellCrackingAnimation[m_CrackingAnimationName]?.Length ?? 0)
        );
        m_EggShellCrackingAnimation.Play(m_CrackingAnimationName);
    }

    protected virtual IEnumerator OnCrackingAnimationEnded(float waitTime)
    {
        for (; waitTime > 0; waitTime -= Time.Delta)
            yield return null;
        UpdateToNextState(eIngredientObjectState.MOVE_TO_CONTAINER_ANCHOR);
    }

    public override void OnStepChange()
    {
        base.OnStepChange();
        if (m_CurrentState != eIngredientObjectState.NONE)
            return;
        Tweens.Kill(Part); // or it would fly back over the bowl while it leaves
        _cracking?.Stop();
    }

    protected override void OnMovedToContainerAnchor()
    {
        TakeAnchorDepth();
        if (TouchableObject is { } part)
        {
            part.IsActive = true;
            part.IsDraggable = false;
        }
        _tapsEnabled = true;
    }

    protected override void UpdateState() { }

    protected override void OnAddIngredientsAnimationEnded()
    {
        base.OnAddIngredientsAnimationEnded();
        AttachEggContentToSpecialIngredient();
    }

    protected virtual void AttachEggContentToSpecialIngredient()
    {
        AddIngredientToContainer(false, true);
        if (m_EggContent != null)
            m_Bowl?.BowlContentController?.GetLastAddedSpecialIngredient(m_IngredientType)?.AddIngredientVisual(m_EggContent);
    }
}
