/*
 * Swaps a dish for a photograph of it that can be bitten away. LoadStep finds the dish; after its
 * display the sprites around the food fade out, and on the next frame Initialize takes the
 * photograph and ResetCanvas puts it on the canvas and hides the dish. Touches and the finished
 * evaluation come back through OnNotify, and a short timer then brings the reset button. Going
 * back, resetting or loading the step makes the hidden dish active again.
 */
using Corvel.Gameplay.Drawing.Evaluation;

namespace Corvel.QZB;

/// <summary>The child tastes the dish: its photograph stands before it and is bitten away.</summary>
public class EatStepView<T> : RecipeStepView<T>
    where T : EatRecipeStep
{
    public const float FADE_OUT_TIME = 0.5f;
    public const float WAIT_TIME_BEFORE_SHOWING_RESET_BUTTON = 1;
    public const string EATABLE_LAYER = "Eatable";
    public const string FACE_LAYER = "Face";
    public const string ITEM_TAG = "EatableObject";
    static readonly int s_picture = Shaders.Property(FoodConsumptionController.MATERIAL_TEXTURE_PROPERTY);

    public EatingCanvas? m_Canvas;
    public UIButton? m_ResetButton;
    public SceneObject? m_EatHint;
    protected RecipeItem? m_RecipeItem;
    protected SceneObject? m_EatableParent;
    /// <summary>
    /// Raised when the fade ends and used up at the top of the next OnFrame.
    /// </summary>
    bool m_ShouldInitialize;
    Texture? m_EatableTexture;
    CanvasEvaluation? m_CanvasEvaluation;
    float m_FadeOutTimer;
    /// <summary>
    /// Counts down in OnFrame while above zero; zero means that no reset button is due.
    /// </summary>
    protected float m_ResetTimer;
    /// <summary>
    /// The sprites that fade: those of the dish that are on neither the food nor the face layer.
    /// </summary>
    readonly List<CorvelSprite> _props = [];

    protected EatSceneSetup? CustomSceneSetup => SceneSetup as EatSceneSetup;
    bool IsEaten => m_CanvasEvaluation is { Percentage: >= 1 };

    protected override void OnWake()
    {
        base.OnWake();
        m_Canvas?.Renderer?.Enabled = false;
        m_Canvas.Live?.Disable(); // nothing to bite yet
    }

    protected override void OnStepViewLoaded(Dictionary<string, object?>? parameters)
    {
        base.OnStepViewLoaded(parameters);
        m_CanvasEvaluation = Owner.GetInChildren<CanvasEvaluation>(true);
        m_Canvas.Live?.RegisterObserver(this);
        m_ResetButton.Live?.RegisterObserver(this);
        HideNextButton();
    }

    protected override void LoadStep()
    {
        base.LoadStep();
        m_RecipeItem = RecipeManager.Instance.GetRecipeItemFromCurrentStep(ITEM_TAG);
        // The decorative anchor goes first and the item's own transform is the fallback. This
        // object is what gets switched on and off, so it stays null without an item.
        m_EatableParent = (m_RecipeItem?.DecorativeAnchor ?? m_RecipeItem?.Transform)?.Owner;
        ShowDish(); // it was eaten by who comes back
        HideResetButton();
    }

    public override void StartOpeningSequence()
    {
        // Goes before the base call, so the dish is registered by the time the opening begins.
        RegisterRecipeItemWithSceneSetup();
        base.StartOpeningSequence();
    }

    protected virtual void RegisterRecipeItemWithSceneSetup() => BringDish(false);

    protected void BringDish(bool moves)
    {
        // Does nothing without an item, an anchor, or a scene setup of type EatSceneSetup.
        if (m_RecipeItem != null && CustomSceneSetup?.m_DessertAnchor is { } place)
            RegisterRecipeItem(m_RecipeItem, place, true, moves);
    }

    // ---- from the dish to its photograph ----

    protected override void OnDisplayCompleted()
    {
        // Set before the check for a dish, so the fade runs out and Initialize is reached even
        // without one.
        m_FadeOutTimer = FADE_OUT_TIME;
        _props.Clear();
        if (m_EatableParent == null)
            return;
        int food = Layers.ByName(EATABLE_LAYER);
        int face = Layers.ByName(FACE_LAYER);
        foreach (var sprite in m_EatableParent.GetAllInChildren<CorvelSprite>(true))
            if (sprite.Owner.Layer != food && sprite.Owner.Layer != face)
                _props.Add(sprite);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (PauseManager.Instance.IsPaused)
            return;
        if (m_ShouldInitialize)
        {
            m_ShouldInitialize = false;
            Initialize();
        }
        if (m_FadeOutTimer > 0)
        {
            m_FadeOutTimer = MathF.Max(0, m_FadeOutTimer - Time.Delta);
            // Twice the time left: 0.5 s gives 1, 0.25 s gives 0.5. The factor must stay one
            // divided by FADE_OUT_TIME, or the fade starts late or with a jump.
            SetNonEatableAlpha(Numbers.Clamp01(m_FadeOutTimer * 2));
            // Max above makes the timer land on exactly 0, so this comparison holds, and only once
            // for each fade.
            if (m_FadeOutTimer == 0)
                OnFadeOutCompleted();
        }
        // The first test keeps an idle timer from counting; the step to zero or below shows the
        // button once, and then the test fails.
        if (m_ResetTimer > 0 && (m_ResetTimer -= Time.Delta) <= 0)
            ShowResetButton();
    }

    protected virtual void SetNonEatableAlpha(float alpha)
    {
        foreach (var sprite in _props)
            if (sprite != null)
                sprite.Color = sprite.Color.WithAlpha(alpha);
    }

    protected virtual void OnFadeOutCompleted() => m_ShouldInitialize = true;

    protected virtual void Initialize()
    {
        // Must come before ResetCanvas, which hands this texture to the material and ends by
        // hiding the dish.
        m_EatableTexture = BakingPhotoManager.Instance.TakeDessertPhoto(LayerMask.Of(EATABLE_LAYER));
        ResetCanvas(true);
        if (m_EatableParent != null && m_Canvas != null)
            m_EatableParent.Active = false;
        OnViewOpened();
    }

    protected virtual void ResetCanvas(bool generateCheckpoints)
    {
        HideResetButton();
        // Without a dish, or a canvas with a renderer, only the reset button has been hidden.
        if (m_EatableParent == null || m_Canvas is not { Renderer: { } shown } canvas)
            return;
        m_EatableParent.Active = true;
        // Also resets the evaluation, which is what makes a second helping possible.
        canvas.Enable();
        // The reset button passes false: the picture and its checkpoints from the first time serve
        // again.
        if (generateCheckpoints)
        {
            shown.OwnMaterial?.SetTexture(s_picture, m_EatableTexture);
            // Reads the picture back from the renderer by property name, so the texture has to be
            // set first.
            canvas.GenerateReadableTextureCheckpoints(shown, FoodConsumptionController.MATERIAL_TEXTURE_PROPERTY);
        }
        m_EatableParent.Active = false;
        shown.Enabled = true;
        // One unit before the lowest Z in the dish: with renderers at -2, 0 and 3 the canvas goes
        // to -3.
        canvas.Transform.Position = canvas.Transform.Position.WithZ(GetNearestRendererPositionFromCamera() - 1);
        m_EatHint.Live?.Active = true;
    }

    protected virtual float GetNearestRendererPositionFromCamera() =>
        m_RecipeItem == null
            ? 0
            : m_RecipeItem.Owner.GetAllInChildren<Renderer>(true).Select(r => r.Transform.Position.Z).DefaultIfEmpty(0).Min();

    // ---- eating ----

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (m_ResetButton != null && m_ResetButton.IsFired(subject, argument))
            ResetCanvas(false);
        else if (argument is CanvasEvaluation && IsEaten)
            OnEatingCompleted();
        else if (argument is TouchableComponentState.TouchBegan)
        {
            // The first touch already lets the child go on, so the dish need not be finished.
            if (m_NextButton is { IsDestroyed: false, Owner.Active: false })
                ShowNextButton();
            m_EatHint.Live?.Active = false;
        }
    }

    protected virtual void OnEatingCompleted()
    {
        m_ResetTimer = WAIT_TIME_BEFORE_SHOWING_RESET_BUTTON;
        DisableCanvas();
        ShowNextButton(); // nothing is left whose touch would show it
    }

    protected void DisableCanvas() => m_Canvas.Live?.Disable();

    protected virtual void ShowResetButton() => m_ResetButton.Live?.Owner.Active = true;

    protected virtual void HideResetButton()
    {
        // Stops a countdown under way too; otherwise the button could still appear after the step
        // has changed.
        m_ResetTimer = 0;
        m_ResetButton.Live?.Owner.Active = false;
    }

    // ---- leaving ----

    protected override void OnPreviousStep()
    {
        base.OnPreviousStep();
        ShowDish();
        // The fade left these sprites at alpha 0, so showing the dish alone would bring back only
        // the food.
        SetNonEatableAlpha(1);
    }

    protected override void Reset()
    {
        base.Reset();
        ShowDish();
    }

    void ShowDish() => m_EatableParent.Live?.Active = true;

    protected override void OnStepChanged()
    {
        base.OnStepChanged();
        HideResetButton();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_Canvas.Live?.UnregisterObserver(this);
        m_RecipeItem = null;
        m_EatableParent = null;
        m_EatableTexture = null;
        StopAllRoutines();
    }
}

public class EatStepView : EatStepView<EatRecipeStep>;
