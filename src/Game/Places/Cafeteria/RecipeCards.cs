using System.Collections;
using Corvel.Configurations;
using Corvel.Configurations.Filtering;
using Corvel.Json;
using Corvel.QZB.Inputs;

namespace Corvel.QZB
{
    /// <summary>A dish on the counter. After its tap nothing else answers until the scene is left.</summary>
    public class RecipeCardButton : UIButton
    {
        public string m_RecipeName = "";
        public UIButton? m_CloseButton;
        string _lockerID = "";

        public List<CorvelSprite> SpritesToFade => m_CloseButton == null ? [] : m_CloseButton.GetAllInChildren<CorvelSprite>(true);

        protected override void OnWake()
        {
            base.OnWake();
            _lockerID = m_RecipeName + "_RecipeCardButton";
        }

        public override void OnButtonFire()
        {
            base.OnButtonFire();
            CoreServices.Get<IInputService>()?.SetInputEnabled(false, _lockerID);
        }

        /// <summary>Its recipe did not open after all.</summary>
        public void ReleaseInput() => CoreServices.Get<IInputService>()?.SetInputEnabled(true, _lockerID);

        protected override void OnDestroyed()
        {
            base.OnDestroyed();
            ReleaseInput();
        }
    }

    public class RecipeCardButtonTelemetry : SubjectObserver
    {
        public RecipeCardButton? m_Button;

        protected override void OnWake()
        {
            m_Button = Get<RecipeCardButton>();
            if (m_Button != null)
                return;
            Log.Warning("No RecipeCardButton found.");
            Enabled = false;
        }

        protected override void OnEnabled() => m_Button.Live?.RegisterObserver(this);

        protected override void OnDisabled() => m_Button.Live?.UnregisterObserver(this);
    }

    public sealed class MainMenuLayoutData
    {
        public List<string> RecipeOrder = [];
    }

    /// <summary>The order of the cards.</summary>
    public sealed class MainMenuLayoutConfiguration : FilterableConfiguration
    {
        readonly MainMenuLayoutData _mainMenuLayoutData = new();
        public override string Key => "MainMenuLayout";
        public List<string> RecipeOrder => _mainMenuLayoutData.RecipeOrder;

        protected override void LoadFromJsonFile(JsonFile document)
        {
            if (document != null)
                _mainMenuLayoutData.RecipeOrder = [.. (document.GetObjectValue("RecipeOrder") as ArrayList ?? []).OfType<string>()];
        }
    }

    /// <summary>Lays the cards out as configured.</summary>
    public class MainMenuLayoutController : Component
    {
        [Authored]
        List<Transform> _recipeAnchors = [];

        MainMenuLayoutConfiguration? _mainMenuLayoutConfiguration;

        protected override void OnWake()
        {
            _mainMenuLayoutConfiguration = DataAsset.Create<MainMenuLayoutConfiguration>();
            _mainMenuLayoutConfiguration.Updated += OnUpdated;
            _mainMenuLayoutConfiguration.Load();
        }

        protected override void OnDestroyed()
        {
            if (_mainMenuLayoutConfiguration == null)
                return;
            _mainMenuLayoutConfiguration.Updated -= OnUpdated;
            Destroy(_mainMenuLayoutConfiguration);
        }

        void OnUpdated(DynamicConfiguration configuration)
        {
            var order = _mainMenuLayoutConfiguration!.RecipeOrder;
            if (order.Count != _recipeAnchors.Count)
            {
                Log.Error("RecipeAnchors count is not the same as RecipeOrder count!");
                return;
            }
            for (int i = 0; i < order.Count; i++)
            {
                var from = _recipeAnchors.Find(a => a.ChildCount > 0 && a.Child(0).Name == order[i]);
                if (from is null)
                    continue;
                var card = from.Child(0);
                card.MoveUnder(_recipeAnchors[i], keepWorld: false);
                card.LocalPosition = default;
            }
        }
    }
}

namespace Corvel
{
    /// <summary>The cake of the season.</summary>
    public class SeasonalRecipeCardButton : Component
    {
        [Authored]
        QZB.RecipeCardButton? _recipeCardButton;

        [Authored]
        SceneObject? _defaultFood;

        [Authored]
        SceneObject? _christmasFood;

        [Authored]
        SceneObject? _easterFood;

        [Authored]
        SceneObject? _halloweenFood;

        [Authored]
        SceneObject? _valentineFood;

        public void SetSeasonalValues(string recipeName)
        {
            _recipeCardButton.Live?.m_RecipeName = recipeName;
            Show(_defaultFood, recipeName == "Cake");
            Show(_christmasFood, recipeName == "CakeChristmas");
            Show(_easterFood, recipeName == "CakeEaster");
            Show(_halloweenFood, recipeName == "CakeHalloween");
            Show(_valentineFood, recipeName == "CakeValentine");
        }

        static void Show(SceneObject? food, bool visible) => food.Live?.Active = visible;
    }
}
