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

        public List<CorvelSprite> SpritesToFade => m_CloseButton == null ? [] : m_CloseButton!.GetAllInChildren<CorvelSprite>(true);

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
            if (m_Button != null) return;
            Log.Warning("No RecipeCardButton found.");
            Enabled = false;
        }
        protected override void OnEnabled() { if (m_Button != null) m_Button!.RegisterObserver(this); }
        protected override void OnDisabled() { if (m_Button != null) m_Button!.UnregisterObserver(this); }
    }

    public sealed class MainMenuLayoutData { public List<string> RecipeOrder = []; }

    /// <summary>The order of the cards.</summary>
    public sealed class MainMenuLayoutConfiguration : FilterableConfiguration
    {
        readonly MainMenuLayoutData _mainMenuLayoutData = new();
        public override string Key => "MainMenuLayout";
        public List<string> RecipeOrder => _mainMenuLayoutData.RecipeOrder;
        protected override void LoadFromJsonFile(JsonFile document) { if (document != null) _mainMenuLayoutData.RecipeOrder = [.. (document.GetObjectValue("RecipeOrder") as ArrayList ?? []).OfType<string>()]; }
    }

    /// <summary>Lays the cards out as configured.</summary>
    public class MainMenuLayoutController : Component
    {
        [Authored] List<Transform> _recipeAnchors = [];
        MainMenuLayoutConfiguration? _mainMenuLayoutConfiguration;

        protected override void OnWake()
        {
            _mainMenuLayoutConfiguration = DataAsset.Create<MainMenuLayoutConfiguration>();
            _mainMenuLayoutConfiguration.Updated += OnUpdated;
            _mainMenuLayoutConfiguration.Load();
        }
        protected override void OnDestroyed()
        {
            if (_mainMenuLayoutConfiguration == null) return;
            _mainMenuLayoutConfiguration!.Updated -= OnUpdated;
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
                if (from is null) continue;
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
        [Authored] QZB.RecipeCardButton? _recipeCardButton;
        [Authored] SceneObject? _defaultFood, _christmasFood, _easterFood, _halloweenFood, _valentineFood;

        protected override void OnStart() => SetSeasonalValues(CakeOf(Time.LocalNow));

        /// <summary>Each feast has its cake while a family gets ready for it.</summary>
        internal static string CakeOf(DateTime day) => (day.Month, day.Day) switch
        {
            (2, <= 14) => "CakeValentine",
            (10, >= 10) => "CakeHalloween",
            (12, _) => "CakeChristmas",
            _ => (EasterSunday(day.Year) - day.Date).Days is >= -1 and <= 21 ? "CakeEaster" : "Cake",
        };

        /// <summary>The Sunday after the first full moon of spring, by the calendar's own moon.</summary>
        static DateTime EasterSunday(int year)
        {
            int century = year / 100, moon = (19 * (year % 19) + century - century / 4 - (century - (century + 8) / 25 + 1) / 3 + 15) % 30;
            int weekday = (32 + 2 * (century % 4) + 2 * (year % 100 / 4) - moon - year % 100 % 4) % 7, late = (year % 19 + 11 * moon + 22 * weekday) / 451, days = moon + weekday - 7 * late + 114;
            return new DateTime(year, days / 31, days % 31 + 1);
        }

        public void SetSeasonalValues(string recipeName)
        {
            if (_recipeCardButton != null) _recipeCardButton!.m_RecipeName = recipeName;
            Show(_defaultFood, recipeName == "Cake");
            Show(_christmasFood, recipeName == "CakeChristmas");
            Show(_easterFood, recipeName == "CakeEaster");
            Show(_halloweenFood, recipeName == "CakeHalloween");
            Show(_valentineFood, recipeName == "CakeValentine");
        }
        static void Show(SceneObject? food, bool visible) { if (food != null) food!.Active = visible; }
    }
}
