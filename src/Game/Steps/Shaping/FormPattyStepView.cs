using Corvel.QZB.GameEvents;

namespace Corvel.QZB;

/// <summary>The child pushes the press down on the meat; when it has come up again, the patty is done.</summary>
public class FormPattyStepView<T> : RecipeStepView<T>
    where T : FormPattyRecipeStep
{
    const float ReturnPressTweenDuration = 0.5f;

    PattyPressTool? _pattyPress;
    float _lowest = float.MaxValue;
    Tween? _returnPressTween;

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        GameEventDispatcher.RemoveEventHandler<PattyPressEvent>(OnPattyPressed);
        _pattyPress.Live?.UnregisterObserver(this);
        _returnPressTween?.Kill();
    }

    protected override void LoadStep()
    {
        base.LoadStep();
        if (m_RecipeStep is null)
            return;
        GameEventDispatcher.AddEventHandler<PattyPressEvent>(OnPattyPressed);
        if (Made is { } patty)
            RegisterRecipeItem(patty, patty.Transform);
    }

    protected override RecipeItem? Made => (SceneSetup as FormPattySceneSetup)?.PattySprite?.Get<RecipeItem>();

    protected override void InitAppliance(ApplianceTool? appliance)
    {
        if (appliance is PattyPressTool press && SceneSetup is FormPattySceneSetup { PattyPressAnchor: { } place })
        {
            _pattyPress = press;
            press.Owner.MoveUnder(Owner);
            press.Owner.Active = false;
            RegisterRecipeItem(press, place, false);
            m_ItemPositionner?.DisplaySingleItem(press, null, true);
            press.RegisterObserver(this);
        }
        base.InitAppliance(appliance);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (
            _returnPressTween != null
            || _pattyPress is not { Transform.Position.Y: var height }
            || height >= _lowest
            || SceneSetup is not FormPattySceneSetup { PattySprite: { } patty } setup
        )
            return;
        _lowest = height; // meat does not rise again
        if (setup.Squashed(height) is { } picture)
            patty.CurrentSprite = picture;
    }

    void OnPattyPressed(PattyPressEvent pressed)
    {
        if (SceneSetup is not FormPattySceneSetup setup || _pattyPress == null)
            return;
        setup.PattySprite?.CurrentSprite = setup.RoundPattySpriteName;
        _returnPressTween = Tweens
            .MoveY(_pattyPress.Transform, pressed.InitialPressHeight, ReturnPressTweenDuration)
            .Ease(Ease.OutQuad)
            .Done(OnStepFinish);
    }
}

public class FormPattyStepView : FormPattyStepView<FormPattyRecipeStep>;
