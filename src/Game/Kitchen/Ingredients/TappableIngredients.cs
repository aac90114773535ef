using System.Collections;
using Corvel.Animations.Interpolation;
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

    static readonly object s_tapped = eTappableIngredientAction.Tapped;
    static readonly object s_allTapped = eTappableIngredientAction.AllIngredientTapped;

    public int m_NumberOfTap;
    public List<SoundClip> m_TapSFX = [];
    public float m_TapSFXDelay;

    [NotAuthored]
    public int TapCount;

    [Authored]
    protected Hint? _tapHint;

    public void ResetNumberOfTap() => TapCount = 0;

    public void EnableTapHint() => _tapHint.Live?.Enable();

    public void DisableTapHint() => _tapHint.Live?.Disable();

    public bool AreAllTapsDone() => TapCount == m_NumberOfTap;

    /// <summary>From now on a touch is a tap.</summary>
    protected void AwaitTaps()
    {
        IsActive = true;
        if (TouchableObject is { } part)
            part.IsDraggable = false;
    }

    protected override void OnValidTouchBegan()
    {
        if (m_CurrentState == eIngredientObjectState.IDLE)
            base.OnValidTouchBegan();
    }

    protected override void OnDraggedInsideZone()
    {
        base.OnDraggedInsideZone();
        AwaitTaps();
    }

    protected override void OnMovedToContainerAnchor()
    {
        AwaitTaps();
        base.OnMovedToContainerAnchor();
        EnableTapHint();
    }

    /// <summary>Without an animation of its own it waits there for the taps.</summary>
    protected override void AddIngredients()
    {
        if (m_IngredientAnimation != null)
            base.AddIngredients();
        else
            Tell(eIngredientObjectEvent.ADD_INGREDIENTS_START);
    }

    protected override void OnTouchEnd()
    {
        if (m_CurrentState == eIngredientObjectState.ADD_INGREDIENTS)
            OnIngredientTapped();
        else
            base.OnTouchEnd();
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
        DisableTapHint();
        IsActive = false;
        m_CurrentState = eIngredientObjectState.NONE;
    }

    protected virtual void OnIngredientTapped()
    {
        if (++TapCount <= m_NumberOfTap)
        {
            OnTap();
            NotifyObservers(s_tapped);
            if (m_TapSFX.Count > 0 && m_TapSFX[Math.Min(TapCount, m_TapSFX.Count) - 1] is { } clip)
                AudioManager.Instance?.PlaySFX(clip, m_TapSFXDelay);
        }
        if (AreAllTapsDone())
        {
            OnAllIngredientTapped();
            NotifyObservers(s_allTapped);
            DisableTapHint();
        }
        else if (TapCount < m_NumberOfTap && _tapHint != null)
            _tapHint.RegisterActivity();
    }

    protected virtual void OnTap() { }

    protected virtual void OnAllIngredientTapped()
    {
        IsActive = false;
        AddIngredientToContainer(false, true); // before it leaves: the step may end with it
        Leave();
    }
}

/// <summary>A bottle over the bowl; a drop falls with each tap.</summary>
public class FoodColoringIngredientObject : TappableIngredientObject
{
    public enum eEvents
    {
        SplashEnded,
        AllIngredientsTapped,
    }

    public const float DROP_DURATION = 0.5f;
    public const float DROP_OFFSET = -50;
    static readonly object s_splashEnded = eEvents.SplashEnded;
    static readonly object s_allTapped = eEvents.AllIngredientsTapped;

    public CorvelSprite? m_Drop;
    public CorvelSprite? m_Splash;
    protected readonly List<SceneObject> m_Drops = [];
    public virtual float DropDuration => DROP_DURATION;

    protected override void OnWake()
    {
        base.OnWake();
        m_Drop.Live?.Owner.Active = false;
        m_Splash.Live?.Owner.Active = false;
    }

    protected override void OnDestroyed()
    {
        StopSplash(false);
        base.OnDestroyed();
    }

    public override void OnItemDisplayed()
    {
        base.OnItemDisplayed();
        m_CurrentState = eIngredientObjectState.ADD_INGREDIENTS;
        if (TouchableObject is { } part)
            part.IsDraggable = false;
        EnableTapHint();
    }

    protected override void OnTap() => DisplaySplash();

    protected virtual void DisplaySplash()
    {
        if (
            m_Drop == null
            || RecipeManager.Instance.GetCurrentRecipeStep() is not { } step
            || RecipeManager.Instance.BowlsInRecipe?.GetValueOrDefault(step.RecipeStepBowl()) is not Bowl bowl
        )
            return;
        var drop = CloneDrop();
        m_Drops.Add(drop);
        var surface = bowl.BowlContentController?.CurrentBowlContent?.DropAnchor.Position ?? bowl.Transform.Position;
        InterpolateObject(
                drop,
                surface.WithX((bowl.m_AddIngredientAnchor == null ? bowl.Transform : bowl.m_AddIngredientAnchor).Position.X + DROP_OFFSET)
            )
            .StartAnimation();
    }

    protected virtual SceneObject CloneDrop()
    {
        var from = m_Drop!.Transform;
        var drop = Copy(m_Drop.Owner);
        (drop.Transform.Position, drop.Transform.Euler, drop.Transform.LocalScale, drop.Active) = (
            from.Position,
            from.Euler,
            from.WorldScale,
            true
        );
        return drop;
    }

    protected virtual InterpolationAnimation InterpolateObject(SceneObject drop, Vector3 landing) =>
        InterpolationAnimation.InterpolateObject(
            drop,
            landing,
            drop.Transform.Euler,
            drop.Transform.LocalScale,
            DropDuration,
            InterpolationEaseInOutType.Expo,
            OnDropSplashEnded
        );

    protected virtual void OnDropSplashEnded(SceneObject drop)
    {
        m_Drops.Remove(drop);
        Destroy(drop);
        NotifyObservers(s_splashEnded);
    }

    protected override void OnAllIngredientTapped()
    {
        IsActive = false;
        UpdateToNextState();
        NotifyObservers(s_allTapped);
    }

    /// <summary>Drops on their way are gone, or count as fallen.</summary>
    public virtual void StopSplash(bool runsCompletion)
    {
        for (int i = m_Drops.Count - 1; i >= 0; i--)
        {
            var drop = m_Drops[i];
            if (drop == null)
                continue;
            Destroy(drop);
            if (runsCompletion)
                NotifyObservers(s_splashEnded);
        }
        m_Drops.Clear();
    }

    protected override void OnLeftBetweenTaps()
    {
        IsActive = false;
        UpdateToNextState();
    }
}

/// <summary>A shaker: each tap lets some grains fall, and the next tap waits for them.</summary>
public class TappableParticleIngredientObject : TappableIngredientObject
{
    public int m_NumberOfParticlesPerTap;
    public float m_SFXDelayBeforeFirstParticle;
    public float m_SFXDelayBetweenParticles;
    public List<SoundClip> m_ParticleOrderedDropSFX = [];
    bool _tapsEnabled = true;

    protected override void OnStart()
    {
        base.OnStart();
        if (m_IngredientAnimation is not TappableIngredientParticleAnimation animation)
            return;
        animation.RegisterObserver(this);
        RegisterObserver(animation);
    }

    /// <summary>The taps that are missing will not come any more.</summary>
    public override void OnStepChange()
    {
        base.OnStepChange();
        if (m_CurrentState != eIngredientObjectState.ADD_INGREDIENTS || AreAllTapsDone())
            return;
        DisableTapHint();
        IsActive = false;
        m_CurrentState = eIngredientObjectState.NONE;
    }

    protected override void OnIngredientTapped()
    {
        if (!_tapsEnabled)
            return;
        _tapsEnabled = !HasGrains; // without them nothing tells when the next tap may come
        base.OnIngredientTapped();
        if (m_ParticleOrderedDropSFX.Count > 0)
            this.StartStoppableCoroutine(PlayDropSFX());
    }

    IEnumerator PlayDropSFX()
    {
        for (int i = 0; i < m_NumberOfParticlesPerTap; i++)
        {
            for (float left = i == 0 ? m_SFXDelayBeforeFirstParticle : m_SFXDelayBetweenParticles; left > 0; left -= Time.Delta)
                yield return null;
            AudioManager.Instance?.PlaySFX(m_ParticleOrderedDropSFX[Math.Min(i, m_ParticleOrderedDropSFX.Count - 1)]);
        }
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (argument is not TappableIngredientParticleAnimation.eTappableIngredientParticleAnimationAction)
            return;
        if (AreAllTapsDone())
            Leave();
        else
            _tapsEnabled = true;
    }

    bool HasGrains => m_IngredientAnimation is TappableIngredientParticleAnimation;

    protected override void OnIngredientsAdded() => m_IngredientAnimation.Live?.IsAddingCompleted = true;

    protected override void OnAllIngredientTapped()
    {
        IsActive = false;
        AddIngredientToContainer(false, true);
        if (!HasGrains)
            Leave();
    }
}

/// <summary>Where its drops land they splash.</summary>
public class CustomFoodColoringIngredientObject : FoodColoringIngredientObject
{
    public static readonly Vector3 DROP_OFFSET_Y = new(0, 45);

    static readonly int s_highlight = Shaders.Property("_HighlightColor");
    static readonly int s_base = Shaders.Property("_BaseColor");
    static readonly int s_outline = Shaders.Property("_OutlineColor");

    public Particles? m_SplashParticle;
    readonly List<SceneObject> m_Particles = [];
    ColorPalette? _palette;

    /// <summary>The bottle, and all that will come out of it.</summary>
    public void SetColors(ColorPalette palette)
    {
        _palette = palette;
        Paint(GetInChildren<CorvelSprite>(true)?.Get<Renderer>());
    }

    void Paint(Renderer? painter)
    {
        if (
            _palette is null
            || painter?.OwnMaterial is not { } material
            || Shaders.ByName("Corvel Studios/GiftBoxColouring") is not { } shader
        )
            return;
        material.Shader = shader;
        material.SetColor(s_highlight, _palette.m_ColourHighlight);
        material.SetColor(s_base, _palette.m_ColourBase);
        material.SetColor(s_outline, _palette.m_ColourOutline);
    }

    protected override SceneObject CloneDrop()
    {
        var drop = base.CloneDrop();
        Paint(drop.Get<Renderer>()); // a sprite gets its material when it first shows
        return drop;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        foreach (var splash in m_Particles)
            if (splash != null)
                Destroy(splash);
        m_Particles.Clear();
    }

    protected override InterpolationAnimation InterpolateObject(SceneObject drop, Vector3 landing) =>
        base.InterpolateObject(drop, landing + DROP_OFFSET_Y);

    protected override void OnDropSplashEnded(SceneObject drop)
    {
        if (drop != null && m_SplashParticle != null)
        {
            var splash = Copy(m_SplashParticle.Owner);
            if (Owner.Parent is { } parent)
                splash.MoveUnder(parent);
            (splash.Transform.Position, splash.Transform.Rotation, splash.Active) = (
                drop.Transform.Position,
                m_SplashParticle.Transform.Rotation,
                true
            );
            Paint(splash.Get<Renderer>());
            m_Particles.Add(splash);
        }
        base.OnDropSplashEnded(drop!);
    }
}
