using System.Collections;
using Corvel.Configurations.Filtering;
using Corvel.Json;

namespace Corvel.QZB
{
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
}
