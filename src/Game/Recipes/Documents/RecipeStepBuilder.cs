using System.Xml.Linq;

namespace Corvel.QZB;

/// <summary>Makes the step that an element of a recipe describes: its tag names the kind.</summary>
public class RecipeStepBuilder
{
    public static Recipe? CurrentRecipe { get; private set; }

    static string KindOf(XElement step) => step.Name.LocalName + "RecipeStep";

    public static bool Knows(XElement step) => Classes.FindDerived(KindOf(step), typeof(RecipeStep)) is not null;

    public static RecipeStep? BuildStep(XElement? child, Recipe currentRecipe)
    {
        if (child is null)
            return null;
        string kind = KindOf(child);
        if (Classes.FindDerived(kind, typeof(RecipeStep)) is not { } type)
        {
            Log.Error($"RecipeStep could not be instantiated as the element named {kind} is not the name of a derived class of RecipeStep");
            return null;
        }
        CurrentRecipe = currentRecipe;
        try
        {
            return (RecipeStep?)Activator.CreateInstance(type, child);
        }
        catch (System.Reflection.TargetInvocationException e) when (e.InnerException is { } cause)
        {
            throw new FormatException($"The step <{child.Name}> of '{currentRecipe.RecipeName}' cannot be read: {cause.Message}", cause);
        }
        finally
        {
            CurrentRecipe = null;
        }
    }
}
