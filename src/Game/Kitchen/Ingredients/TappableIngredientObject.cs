using Corvel.QZB.Hints;

namespace Corvel.QZB;

/// <summary>Goes in tap by tap.</summary>
public class TappableIngredientObject : IngredientObject
{
    public enum eTappableIngredientAction
    {
        Tapped,
        AllIngredientTapped,
    }

    public int m_NumberOfTap;
    public List<SoundClip> m_TapSFX = [];
    public float m_TapSFXDelay;

    [NotAuthored]
    public int TapCount;

    [Authored]
    protected Hint? _tapHint;

    bool _wasTappedOnItsWay;

    /// <summary>Nobody carries it: it slides in, and hangs over the bowl from then on.</summary>
    protected virtual bool ComesByItself => false;

    public void ResetNumberOfTap() => TapCount = 0;

    public bool IsAwaitingTaps => m_CurrentState == eIngredientObjectState.ADD_INGREDIENTS && IsActive && !AreAllTapsDone();

    public bool AreAllTapsDone() => TapCount == m_NumberOfTap;

    /// <summary>From now on a touch is a tap.</summary>
    protected void AwaitTaps()
    {
        IsActive = true;
        TouchableObject?.IsDraggable = false;
    }

    public override void OnDraggedInsideZone()
    {
        base.OnDraggedInsideZone();
        AwaitTaps();
    }

    protected override void OnWake()
    {
        base.OnWake();
        if (ComesByItself && TouchableObject is { } part)
            part.IsDraggable = false; // also on its way: a finger that catches it must not hold it back
    }

    protected override void OnStart()
    {
        base.OnStart();
        _tapHint.Live?.ShowWhile(() => IsAwaitingTaps);
    }

    /// <summary>A hasty tap counts as soon as it is there.</summary>
    public override void OnItemDisplayed()
    {
        base.OnItemDisplayed();
        if (!ComesByItself)
            return;
        m_CurrentState = eIngredientObjectState.ADD_INGREDIENTS;
        if (_wasTappedOnItsWay)
            OnIngredientTapped();
    }

    protected override void OnMovedToContainerAnchor()
    {
        AwaitTaps();
        base.OnMovedToContainerAnchor();
    }

    /// <summary>Without an animation of its own it waits there for the taps.</summary>
    protected override void AddIngredients()
    {
        if (m_IngredientAnimation != null)
            base.AddIngredients();
        else
            NotifyObservers(eIngredientObjectEvent.ADD_INGREDIENTS_START);
    }

    public override void OnTouchEnd()
    {
        _wasTappedOnItsWay = m_ItemState == eItemState.INACTIVE;
        if (m_CurrentState != eIngredientObjectState.ADD_INGREDIENTS)
            base.OnTouchEnd();
        else if (!MarkedAsHiding) // another one may have come while a finger was on it
            OnIngredientTapped();
    }

    public override void OnStepChange()
    {
        base.OnStepChange();
        if (m_CurrentState == eIngredientObjectState.ADD_INGREDIENTS)
            OnLeftBetweenTaps();
    }

    /// <summary>The taps that it waits for will not come, and the step would wait for it.</summary>
    protected virtual void OnLeftBetweenTaps()
    {
        IsActive = false;
        if (ComesByItself)
            UpdateToNextState();
        else
            m_CurrentState = eIngredientObjectState.NONE;
    }

    protected virtual void OnIngredientTapped()
    {
        if (++TapCount <= m_NumberOfTap)
        {
            OnTap();
            NotifyObservers(eTappableIngredientAction.Tapped);
            if (m_TapSFX.Count > 0 && m_TapSFX[Math.Min(TapCount, m_TapSFX.Count) - 1] is { } clip)
                AudioManager.Instance?.PlaySFX(clip, m_TapSFXDelay);
        }
        if (AreAllTapsDone())
        {
            OnAllIngredientTapped();
            NotifyObservers(eTappableIngredientAction.AllIngredientTapped);
        }
    }

    protected virtual void OnTap() { }

    protected virtual void OnAllIngredientTapped()
    {
        IsActive = false;
        AddIngredientToContainer(false, true); // before it leaves: the step may end with it
        UpdateToNextState(eIngredientObjectState.EXIT);
    }
}
