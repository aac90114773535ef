/*
 * Puts the step's text into the mesh, if both are there, and shows the next button already at
 * loading, without waiting for OnStepStarted.
 */
namespace Corvel.QZB;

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
        ShowNextButton();
    }
}

public class EmptyStepView : EmptyStepView<EmptyRecipeStep>;
