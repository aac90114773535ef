/*
 * Lets the child carry rice from a tub to the dish until enough spoonfuls have fallen. A touch
 * fills the spoon and hides the lumps set for it; the start of the adding animation then starts a
 * timer, and the timer's end hands over the ingredient. When the transition ends, a count decides
 * between another round and leaving. The timer lives from OnStart to OnDestroyed, so the code that
 * uses it checks for null.
 */
namespace Corvel;

/// <summary>A spoon in a tub of rice. The child carries several spoonfuls; each time the spoon comes back to the tub.</summary>
public class CookedRiceIngredientObject : IngredientObject
{
    [Authored]
    int _amountOfIngredientToAdd = 2;

    [Authored]
    CorvelSprite[] _spritesToDisableOnDrag = [];

    [Authored]
    CorvelSprite? _spoonContent;

    [Authored]
    SharedColorRampSelector? _selector;

    /// <summary>
    /// Share of the spoon's drop time that passes before the rice is added: a DropTime of 0.5 gives
    /// a wait of 0.4.
    /// </summary>
    [Authored]
    float _ratio = 0.8f;

    [Authored]
    SoundClip[] _orderedSfxOnDrag = [];

    int _ingredientCount;
    int _currentSfxOnDragIndex;
    AutoTimer? _addIngredientDelayTimer;
    Vector3 _contentPlace;

    protected override void OnStart()
    {
        base.OnStart();
        // The place is taken at the start, before any spoonful has moved, as ShowSpoonContent puts
        // the content back there.
        if (_spoonContent != null)
            _contentPlace = _spoonContent.Transform.LocalPosition;
        ToggleRiceLayers(false);
        _addIngredientDelayTimer = new AutoTimer { IsHandlingPauseManager = true };
        _addIngredientDelayTimer.Completed += OnDropped;
    }

    void OnDropped(Corvel.Timing.ITimer timer) => AddIngredientToContainer(false);

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        _addIngredientDelayTimer?.Dispose();
        _addIngredientDelayTimer = null;
    }

    public void ApplyRiceColor(int colorRampIndex) => _selector.Live?.Select(colorRampIndex);

    public void ToggleRiceLayers(bool isDragging)
    {
        foreach (var lump in _spritesToDisableOnDrag)
            lump.Owner.Active = !isDragging;
        ShowSpoonContent(isDragging);
    }

    /// <summary>The spoonful before this one has fallen and faded.</summary>
    void ShowSpoonContent(bool visible)
    {
        if (_spoonContent == null)
            return;
        _spoonContent.Owner.Active = visible;
        if (!visible)
            return;
        _spoonContent.Alpha = 1;
        _spoonContent.Transform.LocalPosition = _contentPlace;
        Moves.Appear(_spoonContent.Owner);
    }

    protected override void UpdateState() { }

    public override void OnValidTouchBegan()
    {
        base.OnValidTouchBegan();
        ToggleRiceLayers(true);
        if (_orderedSfxOnDrag.Length == 0)
            return;
        AudioManager.Instance?.PlaySFX(_orderedSfxOnDrag[_currentSfxOnDragIndex]);
        // Three sounds play as 0, 1, 2, 0. An empty list has already returned, so there is no
        // remainder by zero.
        _currentSfxOnDragIndex = (_currentSfxOnDragIndex + 1) % _orderedSfxOnDrag.Length;
    }

    protected override void OnMovedBackToStartAnchor()
    {
        base.OnMovedBackToStartAnchor();
        ToggleRiceLayers(false);
    }

    protected override void OnAnimationSequenceFinished()
    {
        base.OnAnimationSequenceFinished();
        ToggleRiceLayers(false);
    }

    protected override void OnAddIngredientsAnimationStarted()
    {
        base.OnAddIngredientsAnimationStarted();
        // A running timer is left alone, since a new start would put off the spoonful already on
        // its way.
        if (m_IngredientAnimation is not SpoonAnimation spoon || _addIngredientDelayTimer is not { IsStarted: false } timer)
            return;
        timer.Duration = _ratio * spoon.DropTime;
        timer.Start();
    }

    protected override void OnAddIngredientsAnimationEnded()
    {
        base.OnAddIngredientsAnimationEnded();
        ShowSpoonContent(false);
    }

    protected override void OnIngredientTransitionEnded()
    {
        // With an amount of 2, the first spoonful counts 1 and returns to IDLE; the second counts
        // 2 and goes to EXIT. Carrying.IsLeaving leads to EXIT at any count.
        bool isEnough = ++_ingredientCount >= _amountOfIngredientToAdd;
        UpdateToNextState(isEnough || Carrying.IsLeaving ? eIngredientObjectState.EXIT : eIngredientObjectState.IDLE);
    }
}
