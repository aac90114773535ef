using Corvel.QZB.GameEvents;

namespace Corvel.QZB;

public class FormPattySceneSetup : SceneSetup
{
    [Authored] Transform? _pattyPressAnchor;
    [Authored] CorvelSprite? _pattySprite;
    [Authored] string _roundPattySpriteName = "";
    public Transform? PattyPressAnchor => _pattyPressAnchor;
    public CorvelSprite? PattySprite => _pattySprite;
    public string RoundPattySpriteName => _roundPattySpriteName;
}

/// <summary>The child pushes the press down on the meat; when it has come up again, the patty is done.</summary>
public class FormPattyStepView<T> : RecipeStepView<T> where T : FormPattyRecipeStep
{
    const float ReturnPressTweenDuration = 0.5f;

    PattyPressTool? _pattyPress;
    Tween? _returnPressTween;

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        GameEventDispatcher.RemoveEventHandler<PattyPressEvent>(OnPattyPressed);
        if (_pattyPress != null) _pattyPress!.UnregisterObserver(this);
        _returnPressTween?.Kill();
    }

    protected override void LoadStep()
    {
        base.LoadStep();
        if (m_RecipeStep is not null) GameEventDispatcher.AddEventHandler<PattyPressEvent>(OnPattyPressed);
    }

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

    void OnPattyPressed(PattyPressEvent pressed)
    {
        if (SceneSetup is not FormPattySceneSetup setup || _pattyPress == null) return;
        if (setup.PattySprite is { } patty) patty.CurrentSprite = setup.RoundPattySpriteName;
        _returnPressTween = Tweens.MoveY(_pattyPress!.Transform, pressed.InitialPressHeight, ReturnPressTweenDuration).Ease(Ease.OutQuad).Done(OnStepFinish);
    }
}

public class FormPattyStepView : FormPattyStepView<FormPattyRecipeStep>;
