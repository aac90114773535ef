using System.Xml.Linq;
using Corvel.QZB.Recipes;

namespace Corvel.QZB;

public class LunchBoxCustomizationRecipeStep(XElement element) : RecipeStep(element)
{
    bool m_UseFullLunchBoxView;
    bool m_TakeScreenshotsOnStepEnd;

    /// <summary>The box first glides to where its whole lid can be worked on.</summary>
    public bool UseFullLunchBoxView => m_UseFullLunchBoxView;
    public bool TakeScreenshotsOnStepEnd => m_TakeScreenshotsOnStepEnd;

    protected override void LoadStep(XElement element)
    {
        base.LoadStep(element);
        m_UseFullLunchBoxView = element.Flag("useFullLunchBoxView", false);
        m_TakeScreenshotsOnStepEnd = element.Flag("takeScreenshotsOnStepEnd", false);
    }
}
