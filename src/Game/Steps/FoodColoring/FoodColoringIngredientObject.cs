using Corvel.Animations.Interpolation;

namespace Corvel.QZB;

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

    public CorvelSprite? m_Drop;
    public CorvelSprite? m_Splash;
    protected readonly List<SceneObject> m_Drops = [];
    public virtual float DropDuration => DROP_DURATION;
    protected override bool ComesByItself => true;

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

    protected override void OnTap() => DisplaySplash();

    protected virtual void DisplaySplash()
    {
        if (m_Drop == null || !RecipeManager.Instance.TryGetCurrentStepBowl(out var bowl))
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
        Destroy(drop);
        if (m_Drops.Remove(drop)) // else it has counted already, or colours nothing any more
            NotifyObservers(eEvents.SplashEnded);
    }

    protected override void OnAllIngredientTapped()
    {
        IsActive = false;
        UpdateToNextState();
        NotifyObservers(eEvents.AllIngredientsTapped);
    }

    /// <summary>Drops on their way fall on, but colour nothing.</summary>
    public void ForgetDrops() => m_Drops.Clear();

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
                NotifyObservers(eEvents.SplashEnded);
        }
        m_Drops.Clear();
    }
}
