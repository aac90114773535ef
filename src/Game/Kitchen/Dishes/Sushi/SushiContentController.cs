/*
 * Loads the rice once, adds that same object again for further spoonfuls, and times how its look
 * fades in. ShowLayers starts a delay, whose end starts the reveal; the reveal then sends its
 * ratio through RiceIngredientLayerController to the rice. The rice field tells whether the mat
 * has rice, and RemoveRice clears it so that the next spoonful loads anew. The base class reports
 * pieces added and removed, and both are passed on to the layer controller.
 */
namespace Corvel;

/// <summary>What lies on the mat: one layer of rice that grows, and the fillings.</summary>
public class SushiContentController : BowlContentController
{
    [Authored]
    RiceIngredientLayerController? _ingredientLayerController;

    readonly AutoTimer _delayTimer = new() { IsHandlingPauseManager = true };
    readonly AutoTimer _revealTimer = new() { IsHandlingPauseManager = true };
    SpecialIngredient? _riceIngredient;

    public bool IsRiceIngredientLoaded => _riceIngredient != null;

    protected override void OnStart()
    {
        base.OnStart();
        _delayTimer.Completed += StartReveal;
        _revealTimer.Updated += Reveal;
        // The end is heard as well as the updates, because the rice lets go of its old look only
        // when a ratio of 1 arrives.
        _revealTimer.Completed += Reveal;
        // Rice that is already there by now is shown in full, without a reveal.
        ShowLayer(1);
    }

    void StartReveal(Corvel.Timing.ITimer timer) => _revealTimer.Start();

    void Reveal(Corvel.Timing.ITimer timer) => ShowLayer(timer.CompletionRatio);

    void ShowLayer(float ratio) => _ingredientLayerController.Live?.ShowLayer(ratio);

    protected override void OnDestroyed()
    {
        _delayTimer.Dispose();
        _revealTimer.Dispose();
        base.OnDestroyed();
    }

    /// <summary>Each spoonful adds the same layer again; it then takes its next look.</summary>
    public void AddRiceIngredient(string ingredientId, int colorRampIndex)
    {
        if (!IsRiceIngredientLoaded)
        {
            // Colour is given at loading alone, so a later spoonful's index has no effect. If
            // nothing loads, the field stays null and the next spoonful tries again.
            _riceIngredient = LoadSpecialIngredient(ingredientId);
            (_riceIngredient as SushiRiceSpecialIngredient)?.ApplyColor(colorRampIndex);
        }
        if (_riceIngredient != null)
            AddSpecialIngredientObject(ingredientId, _riceIngredient);
    }

    public void ShowLayers(float delay, float revealTime)
    {
        // A second call during the wait begins the wait anew, with the new times.
        _delayTimer.Stop();
        _revealTimer.Duration = revealTime;
        _delayTimer.Duration = delay;
        _delayTimer.Start();
    }

    /// <summary>For a child who goes back to before the first spoonful.</summary>
    public void RemoveRice()
    {
        // Both timers stop first, or a reveal still under way would go on after the rice has gone.
        _delayTimer.Stop();
        _revealTimer.Stop();
        // Removal goes by type, so the type is looked up through the piece. The loop runs over a
        // copy because removing changes the collection. Rice already destroyed needs just the
        // field cleared.
        if (_riceIngredient is { IsDestroyed: false } rice)
            foreach (var (type, pieces) in SpecialIngredients.ToArray())
                if (pieces.Contains(rice))
                    RemoveSpecialIngredient(type);
        _riceIngredient = null;
    }

    public override Vector3 GetBottomPosition() => CurrentBowlContent?.Transform.Position ?? default;

    protected override void OnSpecialIngredientAdded(SpecialIngredient specialIngredient)
    {
        base.OnSpecialIngredientAdded(specialIngredient);
        _ingredientLayerController.Live?.OnSpecialIngredientAdded(specialIngredient);
    }

    protected override void OnSpecialIngredientRemoved(SpecialIngredient specialIngredient)
    {
        base.OnSpecialIngredientRemoved(specialIngredient);
        _ingredientLayerController.Live?.OnSpecialIngredientRemoved(specialIngredient);
    }
}
