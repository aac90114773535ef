/*
 * Hides the added ingredients when the bowl's step is done: UpdateState leads from EMPTY to
 * EGG_BEGONE, and SetState switches m_Ingredients off there. Reset and the State setter can lead
 * back to EMPTY.
 */
namespace Corvel.QZB;

/// <summary>The batter's bowl; what was added stands in it until the batter is coloured.</summary>
public class CupcakeBowl : Bowl, IRemembersState
{
    public enum eState
    {
        EMPTY,
        EGG_BEGONE,
    }

    protected eState m_CurrentState;
    public SceneObject? m_Ingredients;

    /// <summary>A child who goes back finds the eggs again.</summary>
    public virtual object State
    {
        get => m_CurrentState;
        set
        {
            SetState((eState)value);
            // SetState only ever hides the ingredients, so going back has to show them here. The
            // check reads m_CurrentState after the call, because an override of SetState may have
            // settled on another state.
            if (m_Ingredients != null && m_CurrentState == eState.EMPTY)
                m_Ingredients.Active = true;
        }
    }

    protected override void OnWake()
    {
        base.OnWake();
        Reset();
    }

    public override void Reset()
    {
        base.Reset();
        SetState(eState.EMPTY);
    }

    protected virtual void SetState(eState state)
    {
        m_CurrentState = state;
        if (state == eState.EGG_BEGONE && m_Ingredients != null)
            m_Ingredients.Active = false;
    }

    public override void UpdateState(int stateIndex)
    {
        if (!HasState(stateIndex, (int)eState.EGG_BEGONE))
            return;
        base.UpdateState(stateIndex);
        // Once in EGG_BEGONE, further calls leave the state as it is.
        if (m_CurrentState == eState.EMPTY)
            SetState(eState.EGG_BEGONE);
    }
}
