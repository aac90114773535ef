using Corvel.Advertising.Helpers;

namespace Corvel.QZB
{
    /// <summary>The finished dish on the counter: a gift when one is due, then the choice of a lunchbox.</summary>
    public class RevealPayoffStepView<T> : RecipeStepView<T>
        where T : RevealPayoffRecipeStep
    {
        const string CounterPlate = "CounterPlate";

        /// <summary>As long as the camera needs to come here.</summary>
        const float DishArrivesAt = 0.5f;

        public PayoffContext? m_Context;

        [Authored]
        LunchboxGalleryController? _galleryController;

        SceneObject? _recipeOriginalParent;
        bool m_CurrentStateSet;
        RecipeItem? m_FoodItem;

        RevealPayoffSceneSetup? CustomSceneSetup => SceneSetup as RevealPayoffSceneSetup;

        protected override void OnStepViewLoaded(Dictionary<string, object?>? parameters)
        {
            base.OnStepViewLoaded(parameters);
            _galleryController.Live?.Initialize(true);
        }

        protected override void LoadStep()
        {
            base.LoadStep();
            PlaceDish();
        }

        public override void StartOpeningSequence()
        {
            base.StartOpeningSequence();
            PlaceDish();
        }

        void PlaceDish()
        {
            m_FoodItem = RecipeManager.Instance.GetRecipeItemFromCurrentStep(CounterPlate);
            if (m_FoodItem == null || CustomSceneSetup?.RecipeAnchor is not { } place)
            {
                Log.Error("Food did not change anchors");
                return;
            }
            _recipeOriginalParent = RecipeManager.Instance.Owner;
            var dish = m_FoodItem.Owner;
            dish.MoveUnder(place.Owner);
            (dish.Active, dish.Transform.LocalScale, dish.Transform.LocalPosition) = (true, Vector3.One, Vector3.Zero);
            if (place.Get<BoxShape>() is { } space)
                DishPlace.FitInto(space.Bounds, dish);
            dish.Active = false;
        }

        /// <summary>The dish comes onto its doily before everybody's eyes.</summary>
        void ShowDish()
        {
            if (IsDestroyed || m_FoodItem == null)
                return; // the child has gone back meanwhile
            m_FoodItem.Owner.Active = true;
            Moves.Arrive(m_FoodItem.Owner).Done(() => Moves.Cheer(m_FoodItem.Transform, DishPlace.MiddleOf(m_FoodItem.Owner).WithZ(1)));
        }

        /// <summary>Who goes back at once takes the dish along, though it was still to come.</summary>
        public override void StartClosingSequence()
        {
            m_FoodItem.Live?.Owner.Active = true;
            base.StartClosingSequence();
        }

        public override void OnViewOpened()
        {
            base.OnViewOpened();
            if (RecipeManager.Instance.Recipe?.RecipeName == "Soup")
                AdvertisementHelper.ShowAdvertisement("Activity");
        }

        protected override void OnStepStarted()
        {
            if (RecipeManager.Instance.Recipe is { } recipe)
                recipe.IsFirstTimeUserExperience = false;
            base.OnStepStarted();
            Tweens.Call(DishArrivesAt, ShowDish, this);
            m_Context.Live?.SetCurrentState(ePayoffStateId.REWARDVALIDATION_STATE);
            m_CurrentStateSet = true;
            GameConstants.RECIPES_COMPLETED_THIS_SESSION++;
            RecipeManager.Instance.OnFoodRecipeCompleted();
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
}
