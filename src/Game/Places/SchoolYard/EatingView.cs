/*
 * Takes one dish from loading to the way out. OnViewLoaded reads the name of the food from the
 * parameters, loads its assets and picture, and then enables the canvas and generates the
 * checkpoints. A completed evaluation leads to StartPayOff, which hands NextFlowStep and the main
 * menu to the animation, or goes there at once if there is none. The recipe button calls
 * NextFlowStep with CLOSE instead.
 */
using Corvel.Gameplay.Drawing.Evaluation;

namespace Corvel.QZB;

/// <summary>One dish, eaten on a screen of its own.</summary>
public class EatingView : View
{
    const string Close = "CLOSE";
    const string MainMenu = GameConstants.GO_TO_MAIN_MENU_ACTION;
    const string FirstFood = "Sandwich";
    static readonly int s_picture = Shaders.Property(FoodConsumptionController.MATERIAL_TEXTURE_PROPERTY);

    [Authored]
    UIButton? m_RecipeButton;

    [Authored]
    Renderer? m_FoodRenderer;

    [Authored]
    CanvasEvaluation? m_CanvasEvaluation;

    [Authored]
    EatingCanvas? m_EatingCanvas;

    [Authored]
    SingleAnimationWrapper? m_PayoffAnimation;

    [Authored]
    LunchBoxEatingObjectLoader? m_ObjectLoader;

    string m_CurrentFood = "";

    protected override void OnWake()
    {
        base.OnWake();
        // Where there is a FlowManager, the name of the food is left to OnViewLoaded.
        if (!FlowManager.IsInstanceNull)
            return;
        m_CurrentFood = FirstFood; // the scene runs alone
        ShowFood();
    }

    void ShowFood() =>
        m_FoodRenderer?.OwnMaterial?.SetTexture(
            s_picture,
            GenericFunctions.LoadTexture(GameConstants.DIRECTORY_OF_FOOD_EATING_IMAGES, m_CurrentFood)
        );

    public override void OnViewLoaded(Dictionary<string, object?>? parameters)
    {
        base.OnViewLoaded(parameters);
        // Without a name nothing is loaded, and the canvas is not enabled here.
        if (parameters?.GetValueOrDefault(GameConstants.FOOD_KEY)?.ToString() is not { } food)
            return;
        m_CurrentFood = food;
        m_ObjectLoader.Live?.LoadAssetsFor(food);
        ShowFood();
        m_EatingCanvas.Live?.Enable();
        m_CanvasEvaluation.Live?.GenerateReadableTextureCheckpoints();
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (subject is CanvasEvaluation { IsCompleted: true })
            StartPayOff();
        else if (m_RecipeButton != null && m_RecipeButton.IsFired(subject, argument))
            NextFlowStep(Close);
    }

    public void StartPayOff()
    {
        if (m_PayoffAnimation == null)
            NextFlowStep(MainMenu);
        else
            m_PayoffAnimation.Play(NextFlowStep, null, MainMenu, 0);
    }

    public void NextFlowStep(object? parameter)
    {
        // The textures are deleted by the name of the current food, before the flow moves on. This
        // happens even if the parameter is no string and no action follows.
        GenericFunctions.DeleteTextures(m_CurrentFood);
        if (parameter is string action)
            FlowManager.Instance.TriggerAction(action, null);
    }

    public void BackToMainMenu() => FlowManager.Instance.TriggerAction(MainMenu, null);
}
