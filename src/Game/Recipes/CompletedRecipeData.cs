using System.Xml.Linq;
using Corvel.Localization.Services;
using Corvel.QZB.Recipes;

namespace Corvel.QZB;

/// <summary>A finished dish in words: what was in it and how it was made.</summary>
public class CompletedRecipeData
{
    string m_RecipeTitle = "";
    string m_Ingredients = "";
    string m_IngredientsTitle = "";
    string m_Instructions = "";
    string m_InstructionsTitle = "";
    string m_Key = "";
    string m_RecipeLang = "en";
    string? m_Friend;
    bool m_IsSpecialOrder;

    public CompletedRecipeData(
        string title,
        string ingredientsTitle,
        string ingredients,
        string instructionsTitle,
        string instructions,
        string key
    )
    {
        m_RecipeTitle = title;
        m_IngredientsTitle = ingredientsTitle;
        m_Ingredients = ingredients;
        m_InstructionsTitle = instructionsTitle;
        m_Instructions = instructions;
        m_Key = key;
        m_RecipeLang = CoreServices.Get<ILocalizationService>()?.Locale?.ID ?? "en";
    }

    public CompletedRecipeData(string path) => Load(path);

    public string RecipeTitle => m_RecipeTitle;
    public string Ingredients => m_Ingredients;
    public string IngredientsTitle => m_IngredientsTitle;
    public string Instructions => m_Instructions;
    public string InstructionsTitle => m_InstructionsTitle;
    public bool IsSpecialOrder => m_IsSpecialOrder;
    public string? SpecialOrderFriend => m_Friend;
    public string RecipeLang => m_RecipeLang;
    public string Key => m_Key;

    public void Load(string path)
    {
        string text = File.ReadAllText(path);
        if (text.Length == 0)
        {
            Log.Error("The path of the completed recipe doesn't exist");
            return;
        }
        var root = XDocument.Parse(text).Root!;
        m_RecipeLang = root.Text("lang") is { Length: > 0 } language ? language : "FR";
        m_RecipeTitle = root.Element("title")?.Value ?? m_RecipeTitle;
        if (root.Element("ingredients") is { } ingredients)
        {
            m_IngredientsTitle = ingredients.Text("title") ?? "";
            m_Ingredients = ingredients.Value;
        }
        if (root.Element("instructions") is { } instructions)
        {
            m_InstructionsTitle = instructions.Text("title") ?? "";
            m_Instructions = instructions.Value;
        }
        if (root.Element("specialOrder") is { } order)
        {
            m_IsSpecialOrder = true;
            m_Friend = order.Element("friend")?.Value;
        }
        m_Key = root.Element("key")?.Value ?? m_Key;
    }

    public void Save(string path)
    {
        var root = new XElement(
            "CompletedRecipe",
            new XAttribute("lang", m_RecipeLang),
            new XElement("title", m_RecipeTitle),
            new XElement("ingredients", new XAttribute("title", m_IngredientsTitle), m_Ingredients),
            new XElement("instructions", new XAttribute("title", m_InstructionsTitle), m_Instructions)
        );
        if (m_IsSpecialOrder)
            root.Add(new XElement("specialOrder", new XElement("friend", m_Friend)));
        root.Add(new XElement("key", m_Key));
        SafeFile.Write(path, new XDocument(root).ToString());
    }
}
