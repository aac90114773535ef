using Corvel.Flow.LoadingScreens;

namespace Corvel.QZB;

/// <summary>The finished dish on the counter: a gift when one is due, then the choice of a lunchbox.</summary>
public class RevealPayoffStepView<T> : RecipeStepView<T>
    where T : RevealPayoffRecipeStep
{
    const string CounterPlate = "CounterPlate";

    /// <summary>A little longer than the camera needs to come here.</summary>
    const float DishArrivesAt = 0.52f;

    const float GlideTime = 0.45f;
    const float GlideHeight = 50;

    /// <summary>Lifted towards the child it looks larger on the way.</summary>
    const float GlideSwell = 0.12f;

    public PayoffContext? m_Context;

    [Authored]
    LunchboxGalleryController? _galleryController;

    SceneObject? _recipeOriginalParent;
    bool m_CurrentStateSet;
    RecipeItem? m_FoodItem;

    /// <summary>The dish stays before the child's eyes on the way here.</summary>
    bool _comesAlong;

    protected override bool IsWaitingForChild => base.IsWaitingForChild && m_Context is not { ShowsPrize: true };

    RevealPayoffSceneSetup? CustomSceneSetup => SceneSetup as RevealPayoffSceneSetup;

    protected override void OnStepViewLoaded(Dictionary<string, object?>? parameters)
    {
        base.OnStepViewLoaded(parameters);
        _galleryController.Live?.Initialize(true);
    }

    protected override void LoadStep()
    {
        base.LoadStep();
        m_FoodItem = RecipeManager.Instance.GetRecipeItemFromCurrentStep(CounterPlate);
        m_Context.Live?.Dish = m_FoodItem?.Owner;
        _comesAlong = m_FoodItem is IGoesAlong { IsGoingAlong: true } && m_FoodItem.Owner.ActiveInScene;
        _recipeOriginalParent = RecipeManager.Instance.Owner;
        if (!_comesAlong)
            HideDish();
    }

    public override void StartOpeningSequence()
    {
        base.StartOpeningSequence();
        if (!_comesAlong)
            HideDish(); // what has just been changed on it may need another place
    }

    void HideDish()
    {
        PlaceDish();
        m_FoodItem.Live?.Owner.Active = false;
    }

    void PlaceDish()
    {
        if (m_FoodItem == null || CustomSceneSetup is not { RecipeAnchor: { } place } setup)
        {
            Log.Error("Food did not change anchors");
            return;
        }
        var dish = m_FoodItem.Owner;
        dish.MoveUnder(place.Owner);
        (dish.Active, dish.Transform.LocalScale, dish.Transform.LocalPosition) = (true, Vector3.One, Vector3.Zero);
        if (place.Get<BoxShape>() is not { } space)
            return;
        if (setup.IsSeenFromAbove)
            DishPlace.Fill(space.Bounds, dish);
        else
            DishPlace.Present(space.Bounds, dish);
    }

    /// <summary>The dish comes onto its doily before everybody's eyes.</summary>
    void ShowDish()
    {
        if (IsDestroyed || m_FoodItem == null)
            return; // the child has gone back meanwhile
        if (_comesAlong)
            GlideOntoDoily(m_FoodItem.Transform);
        else
        {
            m_FoodItem.Owner.Active = true;
            Moves.Arrive(m_FoodItem.Owner).Done(Cheer);
        }
    }

    void GlideOntoDoily(Transform dish)
    {
        var (from, size) = (dish.Position, dish.WorldScale);
        PlaceDish();
        var (place, sizeThere) = (dish.Position, dish.LocalScale);
        var (width, height) = (size.X / dish.WorldScale.X, size.Y / dish.WorldScale.Y);
        void Show(float share)
        {
            float lift = MathF.Sin(share * MathF.PI);
            dish.Position = Vector3.Lerp(from.WithZ(place.Z), place, share) + new Vector3(0, GlideHeight * lift);
            float swell = 1 + GlideSwell * lift;
            dish.LocalScale = new Vector3(
                sizeThere.X * Numbers.Lerp(width, 1, share) * swell,
                sizeThere.Y * Numbers.Lerp(height, 1, share) * swell,
                sizeThere.Z
            );
        }
        Show(0);
        Tweens
            .Value(0f, 1f, GlideTime, Show, dish)
            .Ease(Ease.InOutQuad)
            .Done(() =>
            {
                AudioManager.Instance?.PlaySFX("Food/Set1");
                Moves.Settle(dish);
                Cheer();
            });
    }

    void Cheer()
    {
        if (m_FoodItem != null)
            Moves.Cheer(m_FoodItem.Transform, DishPlace.MiddleOf(m_FoodItem.Owner).WithZ(1));
    }

    /// <summary>Who goes back at once takes the dish along, though it was still to come.</summary>
    public override void StartClosingSequence()
    {
        m_FoodItem.Live?.Owner.Active = true;
        base.StartClosingSequence();
    }

    protected override void OnStepStarted()
    {
        RecipeManager.Instance.Recipe?.IsFirstTimeUserExperience = false;
        base.OnStepStarted();
        Tweens.Call(DishArrivesAt, ShowDish, this);
        Tweens.Call(DishArrivesAt + GlideTime, BeginPayoff, this);
        GameConstants.RECIPES_COMPLETED_THIS_SESSION++;
        RecipeManager.Instance.OnFoodRecipeCompleted();
    }

    /// <summary>Not before the dish stands there: the camera may go to the shelf at once.</summary>
    void BeginPayoff()
    {
        m_Context.Live?.SetCurrentState(ePayoffStateId.REWARDVALIDATION_STATE);
        m_CurrentStateSet = true;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (!m_CurrentStateSet || m_Context is { IsDestroyed: false, CurrentState: not null })
            return;
        m_CurrentStateSet = false;
        OnStepFinish();
    }

    protected override void OnStepFinish()
    {
        m_FoodItem.Live?.Owner.MoveUnder(_recipeOriginalParent);
        AddItemToTelemetry(_galleryController is { IsNewLunchbox: false } ? "existing_lunchbox" : "new_lunchbox");
        base.OnStepFinish();
        RecipeManager.Instance.HideChallenge = true;
    }
}

public class RevealPayoffStepView : RevealPayoffStepView<RevealPayoffRecipeStep>;
