namespace Corvel.QZB;

/// <summary>Shows how a pot boils, and how it boils over.</summary>
public interface IBoilingAnimation
{
    void Boil();
    void Fail();
    void Stop();
    void SetNormalizedTime(float normalizedTime);
    void Fade(float newAlpha);
}

/// <summary>A stove. What is in the pot bubbles while the child heats it and calms down in between.</summary>
public class Boiler : PushButtonApplianceTool
{
    public const string BoilingAnimationPrefabPath = "BoilingAnimations";

    [Authored]
    Transform? _boilerAnimationAnchor;

    IBoilingAnimation? _boilingAnimation;

    protected override void OnStart()
    {
        base.OnStart();
        FadeOutBoilingAnimation();
    }

    public void InitializeBoilerAnimation(string animationName)
    {
        if (RecipeAssetsLoader.LoadAssetItem<BoilingAnimation>(animationName, BoilingAnimationPrefabPath) is not { } animation)
            return;
        animation.Owner.MoveUnder((_boilerAnimationAnchor == null ? Transform : _boilerAnimationAnchor).Owner, keepWorld: false);
        animation.Transform.LocalPosition = default;
        _boilingAnimation = animation;
    }

    public override void Init(RecipeItem? dessert)
    {
        base.Init(dessert);
        _boilingAnimation?.Boil();
    }

    public override void Reset()
    {
        base.Reset();
        _boilingAnimation?.Stop();
        UpdateMeter();
    }

    public override void GiveDishBack()
    {
        if (_boilingAnimation is BoilingAnimation { IsDestroyed: false } animation)
            DestroyNow(animation.Owner); // a frame later the pot would be seen twice
        _boilingAnimation = null;
    }

    void FadeInBoilingAnimation() => _boilingAnimation?.Fade(1);

    void FadeOutBoilingAnimation() => _boilingAnimation?.Fade(0);

    protected override void IncreaseCompletion(float increase)
    {
        base.IncreaseCompletion(increase);
        if (CurrentState == State.Fail)
            return; // it boils over already
        FadeInBoilingAnimation();
        _boilingAnimation?.SetNormalizedTime(CompletionRatio);
    }

    protected override void DecreaseCompletion()
    {
        base.DecreaseCompletion();
        FadeOutBoilingAnimation();
    }

    protected override void PlayFailAnimation()
    {
        base.PlayFailAnimation();
        FadeInBoilingAnimation();
        _boilingAnimation?.Fail();
    }

    /// <summary>The pot leaves the stove: its bubbles must not hang on there, nor the fire burn on.</summary>
    protected override void FinishedStateBehaviour()
    {
        base.FinishedStateBehaviour();
        FadeOutBoilingAnimation();
        PutOutFire();
    }

    void PutOutFire()
    {
        if (m_InteriorAnimation is not { IsDestroyed: false } fire || !fire.IsPlaying())
            return;
        fire.Stop();
        foreach (var part in fire.GetAllInChildren<CorvelSprite>())
            Tweens.Value(part.Alpha, 0, BoilingAnimation.BOILING_ANIMATION_FADE_TIME, a => part.Alpha = a, part);
    }

    /// <summary>The next try need not wait for the pot to calm down.</summary>
    protected override void FailStateBehaviour() => End(false);
}
