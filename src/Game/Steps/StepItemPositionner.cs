namespace Corvel.QZB;

/// <summary>Lets the things of a step slide in, and out again when the step is left.</summary>
public class StepItemPositionner : SubjectObserver, IPausable
{
    public enum State
    {
        Idle,
        Displaying,
        CheckHidding,
        Hidding,
    }

    public enum eEvents
    {
        ItemsDisplayed,
        ItemsHidden,
        ItemDisplayStarted,
    }

    public const float ItemHiddenBuffer = 10;
    public const float ItemMovementVelocity = 650;
    public const float ItemDefaultOffset = 200;

    const float LongestWait = 8;
    const float TimeToGrow = 0.7f; // to twice its size, however near its place is

    // A tween of no length would end inside the call that starts it, before anybody was told that things move.
    const float ShortestMove = 0.001f;

    public float m_ItemMovementVelocity = ItemMovementVelocity;
    public SoundClip? m_ItemAppearSFX;
    public SoundClip? m_ItemDisappearSFX;
    public float m_ItemAppearSFXDelay;
    public float m_ItemDisappearSFXDelay;

    static readonly Vector3 s_behind = new(0, 0, 1); // whatever comes into its place

    readonly record struct Slide(RecipeItem Item, Tween Move, Tween? Scale);

    readonly List<RecipeItem> _movingItems = [];
    readonly List<RecipeItem> _registeredItems = [];
    readonly List<Slide> _slides = [];
    State _currentState;
    float _waited;
    PausableComponent? _pausableComponent;

    public State CurrentState => _currentState;

    protected override void OnWake()
    {
        _pausableComponent = new PausableComponent(this);
        Window.AspectChanged += KeepOutside;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        Window.AspectChanged -= KeepOutside;
        foreach (var item in _registeredItems)
            ClearRecipeItemDelegates(item);
        _registeredItems.Clear();
        foreach (var slide in _slides.ToArray())
            StopSlide(slide.Item);
        _pausableComponent?.Unregister();
    }

    public virtual void OnPause()
    {
        foreach (var slide in _slides)
        {
            slide.Move.Pause();
            slide.Scale?.Pause();
        }
    }

    public virtual void OnResume()
    {
        foreach (var slide in _slides)
        {
            slide.Move.Resume();
            slide.Scale?.Resume();
        }
    }

    /// <summary>A thing that turns round on its way must not arrive twice.</summary>
    void StopSlide(RecipeItem item)
    {
        for (int i = _slides.Count - 1; i >= 0; i--)
        {
            if (!ReferenceEquals(_slides[i].Item, item))
                continue;
            _slides[i].Move.Kill();
            _slides[i].Scale?.Kill();
            _slides.RemoveAt(i);
        }
    }

    void ForgetSlide(RecipeItem item) => _slides.RemoveAll(s => ReferenceEquals(s.Item, item));

    static void ClearRecipeItemDelegates(RecipeItem item)
    {
        if (item != null)
            item.m_DisplayStateDelegate = item.m_HiddenStateDelegate = null;
    }

    public void RegisterItem(RecipeItem recipeItem)
    {
        if (!_registeredItems.Contains(recipeItem))
            _registeredItems.Add(recipeItem);
    }

    public void UnregisterItem(RecipeItem recipeItem)
    {
        if (_registeredItems.Remove(recipeItem))
            ClearRecipeItemDelegates(recipeItem);
    }

    public void DestroyAllItems()
    {
        _registeredItems.Clear();
        _movingItems.Clear();
    }

    public void DisplayItems()
    {
        _currentState = State.Displaying;
        _movingItems.Clear();
        foreach (var item in _registeredItems.ToArray())
        {
            if (item == null)
                continue;
            _movingItems.Add(item);
            DisplayItem(item);
        }
        if (_movingItems.Count > 0)
            NotifyObservers(eEvents.ItemDisplayStarted);
        else
            ReportEnd();
    }

    public void DisplaySingleItem(
        RecipeItem recipeItem,
        RecipeItem.StateEventDelegate? onCompleteCallback = null,
        bool ignoreCurrentState = false
    )
    {
        if (!ignoreCurrentState && _currentState != State.Idle)
            return;
        if (onCompleteCallback is not null)
            recipeItem.m_DisplayStateDelegate = onCompleteCallback;
        DisplayItem(recipeItem);
    }

    public void HideSingleItem(RecipeItem recipeItem, RecipeItem.StateEventDelegate? onCompleteCallback = null)
    {
        if (_currentState != State.Idle)
            return;
        if (onCompleteCallback is not null)
            recipeItem.m_HiddenStateDelegate = onCompleteCallback;
        recipeItem.MarkedAsHiding = true;
        recipeItem.Transform.Position += s_behind;
        HideItem(recipeItem);
    }

    /// <summary>Who leaves with this step; nobody moves before all of them are ready.</summary>
    public void OnStepChange(bool goingToNextStep)
    {
        _waited = 0;
        _movingItems.Clear();
        foreach (var item in _registeredItems.ToArray())
        {
            if (item == null)
                continue;
            item.OnStepChange();
            if (!item.Owner.ActiveInScene)
                continue;
            if (!(goingToNextStep ? item.m_ShouldHideOnNextStep : item.m_ShouldHideOnPreviousStep))
            {
                if (!goingToNextStep && item.Get<ICarriable>() is { Carrying.IsAway: true })
                    SlideToPlace(item, () => ForgetSlide(item)); // else it would hang in the air, where it was carried
                continue;
            }
            StopSlide(item); // what still comes in would begin to play when it arrives
            _movingItems.Add(item);
            item.MarkedAsHiding = true;
        }
        _currentState =
            _movingItems.Count > 0 ? State.CheckHidding
            : IsRestStill ? State.Idle
            : State.Hidding;
        if (_currentState == State.Idle)
            NotifyObservers(eEvents.ItemsHidden);
    }

    protected override void OnFrame()
    {
        if (_currentState == State.Idle || PauseManager.Instance.IsPaused)
            return;
        _movingItems.RemoveAll(static i => i == null); // what is destroyed on its way keeps nobody waiting
        _waited += Time.Delta;
        if (_currentState == State.CheckHidding)
        {
            foreach (var item in _movingItems)
                if (IsHoldingUp(item))
                    return;
            HideAllMovingItems();
        }
        if (_movingItems.Count == 0)
            ReportEnd();
    }

    /// <summary>What stays may still be on its way down, or a dish be closing; the next scene shows it there, and closed.</summary>
    bool IsRestStill
    {
        get
        {
            if (_slides.Exists(static slide => slide.Move.IsActive))
                return false;
            foreach (var item in _registeredItems)
                if (item is Dessert { IsDestroyed: false } && IsHoldingUp(item))
                    return false;
            return true;
        }
    }

    /// <summary>What gets ready to leave is waited for, but not for ever: the child wants to go on.</summary>
    bool IsHoldingUp(RecipeItem item)
    {
        if (item.IsReadyToExit())
            return false;
        if (_waited < LongestWait)
            return true;
        Log.Warning($"'{item.Name}' does not get ready to leave: nobody waits for it any longer.", item);
        return false;
    }

    void HideAllMovingItems()
    {
        _currentState = State.Hidding;
        foreach (var item in _movingItems.ToArray())
            HideItem(item);
    }

    void ReportEnd()
    {
        if (_currentState is not (State.Displaying or State.Hidding) || _currentState == State.Hidding && !IsRestStill)
            return;
        var what = _currentState == State.Displaying ? eEvents.ItemsDisplayed : eEvents.ItemsHidden;
        _currentState = State.Idle;
        NotifyObservers(what);
    }

    /// <summary>How far a thing reaches beyond its pivot on the side that faces the screen.</summary>
    static float GetItemOffset(SceneObject item, bool isToOrFromLeft, out bool isSeen)
    {
        float left = 0;
        float right = 0;
        isSeen = false;
        foreach (var painter in item.GetAllInChildren<Renderer>(inactive: !item.ActiveInScene))
        {
            if (painter is Particles || painter.Get<BakingFlash>() is not null)
                continue;
            var bounds = painter.Bounds;
            (left, right) = isSeen ? (MathF.Min(left, bounds.Min.X), MathF.Max(right, bounds.Max.X)) : (bounds.Min.X, bounds.Max.X);
            isSeen = true;
        }
        if (!isSeen)
            return 0;
        return isToOrFromLeft ? right - item.Transform.Position.X : item.Transform.Position.X - left;
    }

    static float OutsideX(RecipeItem item, float reach) =>
        item.m_DisplayedFromLeftSide ? ScreenEdges.Left - reach : ScreenEdges.Right + reach;

    void DisplayItem(RecipeItem item)
    {
        item.MarkedAsHiding = false; // it may turn round on its way out
        var at = item.Transform;
        if (!item.Owner.ActiveInScene)
        {
            item.Owner.Active = true;
            at.LocalScale = item.m_DisplayScale;
            at.Position = item.m_DisplayPosition with
            {
                X = OutsideX(item, GetItemOffset(item.Owner, item.m_DisplayedFromLeftSide, out _) + ItemHiddenBuffer),
            };
        }
        if (!item.m_ShouldMove)
            (at.Position, at.LocalScale) = (item.m_DisplayPosition, item.m_DisplayScale);
        at.Position = at.Position with { Z = item.m_DisplayPosition.Z };
        SlideToPlace(item, () => OnDisplayItemCompleted(item));
        if (item.m_ItemState != RecipeItem.eItemState.DISPLAYED)
            AudioManager.Instance?.PlaySFXUnlessHeard(m_ItemAppearSFX, m_ItemAppearSFXDelay);
        if (item.m_Shadow == null)
            return;
        item.m_Shadow.Transform.Position = at.Position;
        item.m_Shadow.Transform.LocalPosition = item.m_Shadow.m_ShadowOffSet;
        item.ActivateShadow();
        item.m_Shadow.IsMoving = true;
        item.m_Shadow.IsDragged = false;
    }

    void SlideToPlace(RecipeItem item, Action done)
    {
        var at = item.Transform;
        float seconds = MathF.Max(
            MathF.Max(ShortestMove, Vector2.Distance(at.LocalScale, item.m_DisplayScale) * TimeToGrow),
            Vector3.Distance(at.Position, item.m_DisplayPosition) / m_ItemMovementVelocity
        );
        StopSlide(item);
        _slides.Add(
            new Slide(
                item,
                Tweens.Move(at, item.m_DisplayPosition, seconds).Ease(Ease.InOutQuad).With(item).Done(done),
                Tweens.Scale(at, item.m_DisplayScale, seconds).Ease(Ease.InOutQuad).With(item)
            )
        );
    }

    void HideItem(RecipeItem item)
    {
        if (!item.Owner.ActiveInScene)
        {
            OnHideItemCompleted(item);
            return;
        }
        var at = item.Transform;
        var target = item is { m_ShouldMove: true, StaysBehind: false } ? PlaceOutside(item) : at.Position;
        float seconds = MathF.Max(ShortestMove, Vector3.Distance(at.Position, target) / m_ItemMovementVelocity);
        StopSlide(item);
        _slides.Add(
            new Slide(item, Tweens.Move(at, target, seconds).Ease(Ease.InOutQuad).With(item).Done(() => OnHideItemCompleted(item)), null)
        );
        if (item.m_ItemState != RecipeItem.eItemState.HIDDEN && target != at.Position)
            AudioManager.Instance?.PlaySFXUnlessHeard(m_ItemDisappearSFX, m_ItemDisappearSFXDelay);
        if (item.m_Shadow != null)
        {
            item.m_Shadow.IsMoving = true;
            item.m_Shadow.IsDragged = false;
        }
    }

    static Vector3 PlaceOutside(RecipeItem item)
    {
        float reach = GetItemOffset(item.Owner, item.m_DisplayedFromLeftSide, out bool isSeen);
        return item.Transform.Position.WithX(OutsideX(item, isSeen ? reach + ItemHiddenBuffer : ItemDefaultOffset));
    }

    /// <summary>A window that is made wider does not show again what has left.</summary>
    void KeepOutside()
    {
        foreach (var item in _registeredItems)
            if (item is { IsDestroyed: false, ItemState: RecipeItem.eItemState.HIDDEN, m_ShouldMove: true, StaysBehind: false })
                item.Transform.Position = PlaceOutside(item);
    }

    void OnDisplayItemCompleted(RecipeItem item)
    {
        ForgetSlide(item);
        if (item.m_ItemState != RecipeItem.eItemState.DISPLAYED && item.m_ShouldMove)
        {
            item.Transform.LocalScale = item.m_DisplayScale;
            Moves.Settle(item.Transform);
            if (item is Bowl)
                AudioManager.Instance?.PlaySFX("Food/PotDown");
        }
        item.Get<ICarriable>()?.Carrying.Arrive();
        item.OnItemDisplayed();
        Arrived(item);
        if (item.IsDestroyed || item.m_Shadow == null)
            return;
        item.m_Shadow.InitialPosition = item.Transform.Position;
        if (!item.m_MoveToAnchorOnStart)
            item.ActivateShadow();
    }

    void OnHideItemCompleted(RecipeItem item)
    {
        ForgetSlide(item);
        item.OnItemHidden();
        Arrived(item);
        if (!item.IsDestroyed)
            item.DesactivateShadow();
    }

    /// <summary>Who is about to leave stays on the list, although it only now came in.</summary>
    void Arrived(RecipeItem item)
    {
        if (_currentState != State.CheckHidding && _movingItems.Remove(item) && _movingItems.Count == 0)
            ReportEnd();
    }
}
