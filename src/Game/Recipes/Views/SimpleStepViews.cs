using Corvel.Configurations;
using Corvel.QZB.GameEvents;
using Corvel.QZB.Steps.WaitForAnimatorEvent;

namespace Corvel.QZB
{
    /// <summary>A text; the next button leads on.</summary>
    public class EmptyStepView<T> : RecipeStepView<T>
        where T : EmptyRecipeStep
    {
        public SceneText? m_TextMesh;

        protected override void LoadStep()
        {
            base.LoadStep();
            if (m_TextMesh != null && m_RecipeStep!.SceneText is { } text)
                m_TextMesh.Text = text;
        }

        protected override void OnStepStarted()
        {
            base.OnStepStarted();
            ShowNextButton();
        }
    }

    public class EmptyStepView : EmptyStepView<EmptyRecipeStep>;

    public class IntroStepView<T> : RecipeStepView<T>
        where T : IntroRecipeStep;

    public class IntroStepView : IntroStepView<IntroRecipeStep>;

    /// <summary>Only chooses the tool of later steps.</summary>
    public class ApplianceSelectionStepView<T> : RecipeStepView<T>
        where T : ApplianceSelectionRecipeStep
    {
        protected ApplianceSelectionSceneSetup? CustomSceneSetup => SceneSetup as ApplianceSelectionSceneSetup;

        protected override void InitAppliance(ApplianceTool? appliance)
        {
            if (appliance != null && m_RecipeStep!.AddAsPersistentObject)
            {
                RecipeManager.Instance.AddTool(appliance.m_ItemID, appliance);
                if (CustomSceneSetup?.ApplianceAnchor is { } anchor)
                    (appliance.Transform.Position, appliance.Transform.LocalScale) = (anchor.Position, anchor.LocalScale);
                if (m_RecipeStep.HideApplianceAfterSelection)
                    appliance.Owner.Active = false;
            }
            else if (appliance != null)
                Destroy(appliance.Owner);
            base.InitAppliance(appliance);
        }

        protected override void OnStepStarted()
        {
            base.OnStepStarted();
            OnStepFinish();
        }
    }

    public class ApplianceSelectionStepView : ApplianceSelectionStepView<ApplianceSelectionRecipeStep>;

    public class LunchboxApplianceSelectionStepView<T> : ApplianceSelectionStepView<T>
        where T : LunchboxApplianceSelectionRecipeStep
    {
        public const string AUTO_SELECT_UPGRADE_CONFIGURATION_KEY = "SelectPaidToolAutomatically";

        protected override void LoadApplianceMenu()
        {
            if (!m_RecipeStep!.SelectAppliance)
                TakeEarlierAppliance("No appliance selected.");
            else if (
                m_RecipeStep.SelectUpgradeAutomatically && ConfigurationManager.Instance.GetBoolValue(AUTO_SELECT_UPGRADE_CONFIGURATION_KEY)
            )
                AutoLoadAppliance(m_RecipeStep.Appliances[^1]);
            else
                base.LoadApplianceMenu();
        }

        protected void AutoLoadAppliance(string applianceName)
        {
            if (applianceName.Length > 0 && m_RecipeStep!.ApplianceType.Length > 0)
                RecipeManager.Instance.Recipe?.SelectedAppliances.TryAdd(m_RecipeStep.ApplianceType, applianceName);
            InitAppliance(LoadApplianceTool(applianceName));
        }
    }

    public class LunchboxApplianceSelectionStepView : LunchboxApplianceSelectionStepView<LunchboxApplianceSelectionRecipeStep>;

    /// <summary>The finished dish under confetti.</summary>
    public class PayoffStepView<T> : RecipeStepView<T>
        where T : PayoffRecipeStep
    {
        public const string PayoffSceneItem = "SceneItem";
        const float ConfettiSeconds = 4;

        public RecipeItem? m_SceneItem;
        public Transform? m_MainAnchor;
        public ConfettiMaker? m_ConfettiMaker;
        public Transform? m_SpecialOrderAnchor;
        public SoundClip? m_SpecialOrderClip;

        protected override void OnStepViewLoaded(Dictionary<string, object?>? parameters)
        {
            base.OnStepViewLoaded(parameters);
            m_Timer = 0;
            m_ConfettiMaker.Live?.RegisterObserver(this);
        }

        public override void OnViewOpened()
        {
            if (m_RecipeStep is { TakeRecipePhotoInPayoff: true })
                BakingPhotoManager.Instance.TakeRecipePhoto();
            base.OnViewOpened();
        }

        protected virtual void StartConfetti()
        {
            m_ConfettiMaker.Live?.Begin();
            BakingAudioManager.Instance.PlayPayoffSFX(false);
            m_Timer = ConfettiSeconds;
        }

        protected override void OnFrame()
        {
            base.OnFrame();
            if (m_IsPlayingConfetti || m_Timer <= 0 || PauseManager.Instance.IsPaused || (m_Timer -= Time.Delta) > 0)
                return;
            OnTimerEnded();
        }

        public override void OnNotify(ISubject subject, object? argument)
        {
            base.OnNotify(subject, argument);
            if (subject is ConfettiMaker)
                OnConfettiEnded();
        }

        protected virtual void OnConfettiEnded() { }

        protected virtual void OnTimerEnded() { }
    }

    /// <summary>Celebrates, then leads on.</summary>
    public class PayoffStepView : PayoffStepView<PayoffRecipeStep>
    {
        protected override void OnStepStarted()
        {
            base.OnStepStarted();
            StartConfetti();
        }

        protected override void OnTimerEnded()
        {
            m_ConfettiMaker.Live?.End();
            OnStepFinish();
        }
    }
}

namespace Corvel
{
    /// <summary>The dish is prepared on the table; it says itself when it is done.</summary>
    public class PreparationStepView<T> : QZB.RecipeStepView<T>
        where T : QZB.PreparationRecipeStep
    {
        QZB.Dessert? _dessert;
        PreparationSceneSetup? CustomSceneSetup => SceneSetup as PreparationSceneSetup;

        protected override void OnStart()
        {
            base.OnStart();
            GameEventDispatcher.AddEventHandler<PreparationEvent>(OnStepFinished);
        }

        protected override void LoadStep()
        {
            base.LoadStep();
            _dessert = QZB.RecipeManager.Instance.DessertsInRecipe?.GetValueOrDefault(m_RecipeStep!.RecipeStepDessert()) as QZB.Dessert;
            if (_dessert == null)
                return;
            _dessert.RegisterObserver(this);
            if (CustomSceneSetup?.DessertAnchor is { } anchor)
                RegisterRecipeItem(_dessert, anchor);
        }

        protected override void OnStepStarted()
        {
            base.OnStepStarted();
            if (_dessert == null)
                OnStepFinish(); // nobody could ever say that it is done
        }

        void OnStepFinished(PreparationEvent evt)
        {
            GameEventDispatcher.RemoveEventHandler<PreparationEvent>(OnStepFinished);
            if (m_RecipeStep is { HideOnEnd: true } && _dessert != null && m_ItemPositionner != null)
                m_ItemPositionner.HideSingleItem(_dessert);
            OnStepFinish();
        }

        protected override void OnDestroyed()
        {
            base.OnDestroyed();
            _dessert.Live?.UnregisterObserver(this);
            GameEventDispatcher.RemoveEventHandler<PreparationEvent>(OnStepFinished);
        }
    }

    public class PreparationStepView : PreparationStepView<QZB.PreparationRecipeStep>;
}

namespace Corvel.QZB.Steps.WaitForAnimatorEvent
{
    /// <summary>Goes on when an animation says so.</summary>
    public class WaitForAnimatorEventStepView<T> : RecipeStepView<T>
        where T : WaitForAnimatorEventRecipeStep
    {
        protected override void LoadStep()
        {
            base.LoadStep();
            if (
                SceneSetup is WaitForAnimatorEventSceneSetup { InvokerParent: { } place }
                && RecipeManager.Instance.DessertsInRecipe?.GetValueOrDefault(m_RecipeStep!.RecipeStepDessert()) is { } dessert
            )
                RegisterRecipeItem(dessert, place);
        }

        [Callable]
        public void OnEvent() => OnStepFinish();
    }

    public class WaitForAnimatorEventStepView : WaitForAnimatorEventStepView<WaitForAnimatorEventRecipeStep>;
}
