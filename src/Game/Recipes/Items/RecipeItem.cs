using System.Globalization;
using Corvel.Flow.LoadingScreens;

namespace Corvel.QZB;

/// <summary>Anything that the child sees and handles in a step.</summary>
public class RecipeItem : SubjectObserver, IGoesAlong
{
    public enum eItemState
    {
        INACTIVE,
        DISPLAYED,
        HIDDEN,
    }

    public delegate void StateEventDelegate();
    public const string DefaultDisplaySFX = "";

    public Shadow? m_Shadow;
    public bool m_MoveToAnchorOnStart;
    public StateEventDelegate? m_DisplayStateDelegate;
    public StateEventDelegate? m_HiddenStateDelegate;
    public string m_ItemID = "";
    public Transform? m_DecoratingAnchor;

    [NotAuthored]
    public Vector3 m_DisplayPosition;

    [NotAuthored]
    public Vector3 m_DisplayScale = Vector3.One;

    [NotAuthored]
    public bool m_DisplayedFromLeftSide = true;

    [NotAuthored]
    public bool m_ShouldHideOnPreviousStep = true;

    [NotAuthored]
    public bool m_ShouldHideOnNextStep = true;

    [NotAuthored]
    public bool m_ShouldMove = true;

    [NotAuthored]
    public eItemState m_ItemState;

    string m_DisplaySFX = DefaultDisplaySFX;
    string m_CopyFromID = "";
    bool m_IsMarkedAsHiding;

    public string DisplaySFX
    {
        set => m_DisplaySFX = value;
    }
    public bool DisplayFromLeftSide => m_DisplayedFromLeftSide;
    public Vector3 DisplayPosition => m_DisplayPosition;
    public Vector3 DisplayScale => m_DisplayScale;
    public string ItemID
    {
        get => m_ItemID;
        set => m_ItemID = value;
    }
    public string CopyFromID
    {
        get => m_CopyFromID;
        set => m_CopyFromID = value;
    }

    /// <summary>The bowl from which it takes its contents or its look.</summary>
    protected RecipeItem? MadeFrom => CopyFromID.Length == 0 ? null : RecipeManager.Instance.BowlsInRecipe?.GetValueOrDefault(CopyFromID);

    public bool ShouldHideOnPrevious => m_ShouldHideOnPreviousStep;
    public bool ShouldHideOnNextStep => m_ShouldHideOnNextStep;
    public bool ShouldMove => m_ShouldMove;
    public eItemState ItemState => m_ItemState;
    public Transform? DecorativeAnchor => m_DecoratingAnchor;

    /// <summary>What answers a finger that can do nothing here.</summary>
    public virtual Transform GivesWay => Transform;

    /// <summary>It lies on a tray and not on a round plate.</summary>
    public virtual bool HasCorners => false;

    public bool MarkedAsHiding
    {
        get => m_IsMarkedAsHiding;
        set
        {
            if (value && !m_IsMarkedAsHiding)
                OnBeginHiding();
            m_IsMarkedAsHiding = value;
        }
    }

    /// <summary>Does not slide out, but leaves with the place where it lies: the next step is elsewhere. Who comes back finds it there.</summary>
    public bool StaysBehind { get; set; }

    /// <summary>What the next step does not use stays in its place.</summary>
    bool IGoesAlong.IsGoingAlong =>
        m_ItemState == eItemState.DISPLAYED
        && RecipeManager.Present is { } recipes
        && ReferenceEquals(Owner.Parent, recipes.Owner)
        && recipes.IsNeededNow(m_ItemID);

    public virtual void DisableInactivityAnimation()
    {
        if (Get<InactivityObject>() is not { } prompt)
            return;
        prompt.m_InactivityAnimation = InactivityObject.InactivityAnimation.NONE;
        prompt.StopAnimation();
    }

    public virtual void EnableInactivityAnimation(InactivityObject.InactivityAnimation animation) =>
        Get<InactivityObject>()?.InitInactivityObject(animation);

    /// <summary>Where it rests in this step, from which side it comes, and whether the steps beside this one keep it on screen.</summary>
    public virtual void SetupRecipeItem(
        Vector3 displayPosition,
        Vector3 displayScale,
        bool displayFromLeftSide,
        bool shouldHideOnPrevious,
        bool shouldHideOnNext,
        bool shouldMove
    )
    {
        m_DisplayPosition = displayPosition;
        m_DisplayScale = displayScale;
        m_DisplayedFromLeftSide = displayFromLeftSide;
        m_ShouldHideOnPreviousStep = shouldHideOnPrevious;
        m_ShouldHideOnNextStep = shouldHideOnNext;
        m_ShouldMove = shouldMove;
    }

    public virtual void OnStepChange() { }

    /// <summary>While it answers no, all things of the step wait with it.</summary>
    public virtual bool IsReadyToExit() => true;

    public virtual void OnItemDisplayed()
    {
        if (m_DisplaySFX.Length > 0)
            AudioManager.Instance?.PlaySFX(m_DisplaySFX);
        m_ItemState = eItemState.DISPLAYED;
        CallOnce(ref m_DisplayStateDelegate);
        NotifyObservers(m_ItemState);
    }

    public virtual void OnItemHidden()
    {
        m_ItemState = eItemState.HIDDEN;
        m_IsMarkedAsHiding = false;
        CallOnce(ref m_HiddenStateDelegate);
        NotifyObservers(m_ItemState);
    }

    static void CallOnce(ref StateEventDelegate? call)
    {
        var pending = call;
        call = null;
        pending?.Invoke();
    }

    public virtual void Copy() { }

    public virtual void Reset() { }

    public virtual void ActivateShadow()
    {
        if (m_Shadow != null)
        {
            m_Shadow.ExpandShadow = true;
            m_Shadow.IsMoving = false;
            m_Shadow.IsDragged = false;
        }
    }

    public virtual void DesactivateShadow()
    {
        if (m_Shadow != null)
        {
            m_Shadow.ExpandShadow = false;
            m_Shadow.IsMoving = true;
        }
    }

    public virtual void UpdateState(int stateIndex) { }

    /// <summary>A recipe may ask for more states than the thing has.</summary>
    protected bool HasState(int stateIndex, int last)
    {
        if (stateIndex <= last)
            return true;
        Log.Warning(string.Create(CultureInfo.InvariantCulture, $"Invalid state index ({stateIndex})."), Owner);
        return false;
    }

    public virtual void CustomAction() { }

    public virtual void OnBeginHiding() { }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_DisplayStateDelegate = m_HiddenStateDelegate = null;
    }
}

/// <summary>A thing that can be put back to how it looked: a child who goes back finds it as the step began.</summary>
public interface IRemembersState
{
    object State { get; set; }
}
