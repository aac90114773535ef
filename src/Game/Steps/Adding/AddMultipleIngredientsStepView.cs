/*
 * Lets several ingredients hang over the bowl together and be finished in any order, by keeping
 * one list of what waits there and one of what has gone in. Notifications drive it: a successful
 * drag puts an ingredient on the waiting list and opens up others, and a finished sequence moves
 * it to the added list and hands out touch again. Nothing leaves the added list, so what has gone
 * in stays untouchable here.
 */
namespace Corvel.QZB;

/// <summary>Several things may hang over the bowl at once and are used in any order.</summary>
public class AddMultipleIngredientsStepView : AddIngredientsStepView
{
    const string Flour = "Flour";
    /// <summary>
    /// Dropped, but its sequence has not finished yet; OnDragSuccessful checks first, so nothing is
    /// listed twice.
    /// </summary>
    readonly List<IngredientObject> _objectsOverBowl = [];
    readonly List<IngredientObject> _ingredientAdded = [];

    static bool IsGone(IngredientObject thing) => thing.CurrentState == IngredientObject.eIngredientObjectState.NONE;

    /// <summary>The last one that was taken, unless the child has put it back.</summary>
    bool IsBeingUsed(IngredientObject thing) =>
        ReferenceEquals(thing, UniqueSelectedIngredientObject) && !base.CanReactivateIngredientAfterSequence(thing);

    /// <summary>What has been added stays out of reach.</summary>
    void MakeAvailable(IngredientObject thing) => thing.TouchableObject?.IsActive = !_ingredientAdded.Contains(thing);

    public override void OnNotify(ISubject subject, object? argument)
    {
        if (subject is not IngredientObject thing || argument is not IngredientObject.eIngredientObjectEvent what)
        {
            base.OnNotify(subject, argument);
            return;
        }
        // While something hangs over the bowl the base class does not hear of a return to idle;
        // OnBackToIdle takes its place. With an empty list the base handles it.
        if (what == IngredientObject.eIngredientObjectEvent.BACK_TO_IDLE && _objectsOverBowl.Count > 0)
        {
            OnBackToIdle(thing);
            return;
        }
        // The base reacts first, so the handlers below have the last word on what can be touched.
        base.OnNotify(subject, argument);
        if (what == IngredientObject.eIngredientObjectEvent.DRAG_SUCCESSFUL)
            OnDragSuccessful(thing);
        else if (what == IngredientObject.eIngredientObjectEvent.SEQUENCE_FINISHED)
            OnSequenceFinished(thing);
        else if (what == IngredientObject.eIngredientObjectEvent.POUR_INGREDIENT_START)
            UniqueSelectedIngredientObject = thing;
    }

    protected virtual void OnDragSuccessful(IngredientObject thing)
    {
        // Pouring and tappable things and flour never enter the waiting list, so
        // OnSequenceFinished does not count them as added either.
        if (
            ReferenceEquals(thing, UniqueSelectedIngredientObject)
            && thing is not IPouring and not NonMeltingTappableIngredientObject
            && thing.ItemID != Flour
        )
        {
            if (!_objectsOverBowl.Contains(thing))
                _objectsOverBowl.Add(thing);
            // Others open up only if they carry DraggedIngredientAnchorPriority, which finds them
            // a second place at the anchor; the rest just stop their animation.
            foreach (var other in m_IngredientObjects)
                if (
                    other.TouchableObject is null
                    || ReferenceEquals(other, UniqueSelectedIngredientObject)
                    || IsGone(other)
                    || other.Get<DraggedIngredientAnchorPriority>() is null
                )
                    other.StopAnimation();
                else
                    MakeAvailable(other);
        }
    }

    protected virtual void OnBackToIdle(IngredientObject thing)
    {
        thing.m_OnAnimationOver -= OnIngredientAnimationOver;
        ResumePrompt();
        foreach (var waiting in _objectsOverBowl)
            if (!ReferenceEquals(waiting, UniqueSelectedIngredientObject) && !IsGone(waiting))
                MakeAvailable(waiting);
    }

    protected virtual void OnSequenceFinished(IngredientObject thing)
    {
        if (thing.TouchableObject is { IsUniqueSelectable: true })
            UniqueSelectedIngredientObject = thing;
        if (_objectsOverBowl.Remove(thing))
            _ingredientAdded.Add(thing);
        // With A and B over the bowl, A finishing leaves B in the list, so only the waiting ones
        // are considered and the method ends. When B finishes the list is empty, and the loop
        // below goes through all ingredients.
        if (_objectsOverBowl.Count > 0)
        {
            foreach (var waiting in _objectsOverBowl)
                MakeAvailable(waiting); // the one that was just carried had put them out of use
            return;
        }
        foreach (var other in m_IngredientObjects)
            other.TouchableObject?.IsActive = !_ingredientAdded.Contains(other) && !IsGone(other) && !IsBeingUsed(other);
    }

    /// <summary>
    /// IsBeingUsed asks the base version directly, so this extra condition about the waiting list
    /// does not affect it.
    /// </summary>
    protected override bool CanReactivateIngredientAfterSequence(IngredientObject thing) =>
        base.CanReactivateIngredientAfterSequence(thing)
        && (_objectsOverBowl.Count == 0 || thing.Get<DraggedIngredientAnchorPriority>() is not null);
}
