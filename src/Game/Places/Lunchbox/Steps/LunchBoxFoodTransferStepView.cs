namespace Corvel.QZB;

/// <summary>The dish flies into the open lunchbox, and the child shuts it.</summary>
public class LunchBoxFoodTransferStepView<T> : RecipeStepView<T>
    where T : LunchBoxFoodTransferRecipeStep
{
    public const string TRANSFER_OBJECT_COMPONENT_TAG = "TransferObject";
    public const string RECEIVER_OBJECT_COMPONENT_TAG = "ReceiverObject";
    public const float INTRO_ANIMATION_DURATION = 0.5f;
    public const float TRANSFER_ANIMATION_DURATION = 2.25f;
    public const float CENTER_LUNCH_BOX_DURATION = 0.75f;
    public static readonly Vector3 TRANSFER_ITEM_STARTING_POSITION = new(-1000, 0, -5);

    RecipeItem? m_TransferItem;
    RecipeItem? m_ReceiverItem;
    LunchboxManager? m_LunchBoxManager;
    int m_AnimationsPlaying;
    SceneObject? m_OriginalTransferParent;
    Transform? m_OldMaskScalingTransform;
    bool m_QZTexturesUsed;
    bool _isComplete;
    readonly List<DynamicLiquidMixture> m_TransferItemDynamicLiquid = [];

    LunchBoxFoodTransferSceneSetup? CustomSceneSetup => SceneSetup as LunchBoxFoodTransferSceneSetup;
    LunchboxShape? Box => m_LunchBoxManager?.CurrentShape;

    /// <summary>While the lid of a kept box moves, the pictures on it are cut anew.</summary>
    LunchboxShape.OnAnimationUpdate? FollowLid => m_QZTexturesUsed && Box?.QZLunchBoxTextures is { } pictures ? pictures.SetMaskSize : null;

    public override void GainFocus(Dictionary<string, object?>? parameters)
    {
        if (parameters?.GetValueOrDefault("FROM") as string == GameConstants.MESSAGE_BOX_POPUP_KEY)
            parameters[StepNavigation.Key] = StepNavigation.Quit;
        base.GainFocus(parameters);
    }

    bool TryFindItems()
    {
        var recipe = RecipeManager.Instance;
        m_TransferItem = recipe.GetRecipeItemFromCurrentStep(TRANSFER_OBJECT_COMPONENT_TAG);
        m_ReceiverItem = recipe.GetRecipeItemFromCurrentStep(RECEIVER_OBJECT_COMPONENT_TAG);
        if (m_TransferItem == null || m_ReceiverItem == null)
            return false;
        m_TransferItem.Transform.Position = TRANSFER_ITEM_STARTING_POSITION;
        m_TransferItem.Owner.Active = m_ReceiverItem.Owner.Active = true;
        m_TransferItem.Owner.GetAllInChildren(m_TransferItemDynamicLiquid);
        SetTransferAnchorOffsets();
        return true;
    }

    /// <summary>The box is in sight as soon as the picture is, and the dish still out of it.</summary>
    protected override void LoadStep()
    {
        base.LoadStep();
        _isComplete = TryFindItems();
    }

    public override void StartOpeningSequence()
    {
        Box?.ResetAnimation();
        if (_isComplete)
            PlaceObjectsAtAnchors();
        else
            base.StartOpeningSequence();
    }

    void SetTransferAnchorOffsets()
    {
        m_LunchBoxManager = m_ReceiverItem as LunchboxManager;
        CustomSceneSetup?.ToAnchor?.Position += LunchboxManager.CenterOffset(m_ReceiverItem);
    }

    void PlaceObjectsAtAnchors()
    {
        if (CustomSceneSetup is not { ToAnchor: { } to, FromAnchor: { } from })
        {
            base.StartOpeningSequence();
            return;
        }
        m_AnimationsPlaying += 4;
        var box = m_ReceiverItem!.Transform;
        Tweens.Move(box, to.Position with { Z = box.Position.Z }, INTRO_ANIMATION_DURATION).With(this).Done(IntroAnimationEnded);
        Tweens.Scale(box, to.LocalScale, INTRO_ANIMATION_DURATION).With(this).Done(IntroAnimationEnded);
        var (place, size) = PlaceBeside(from, m_TransferItem!);
        Tweens.Move(m_TransferItem!.Transform, place, INTRO_ANIMATION_DURATION).With(this).Done(IntroAnimationEnded);
        Tweens.Scale(m_TransferItem.Transform, size, INTRO_ANIMATION_DURATION).With(this).Done(IntroAnimationEnded);
    }

    void IntroAnimationEnded()
    {
        if (--m_AnimationsPlaying == 0)
            base.StartOpeningSequence();
    }

    public override void OnViewOpened()
    {
        base.OnViewOpened();
        ShowPromotion();
        if (Box is not { } box)
        {
            if (m_TransferItem != null)
                OnStepFinish(); // nothing to pack into
            return;
        }
        if (box.QZLunchBoxTextures is { } pictures)
        {
            m_OldMaskScalingTransform = pictures.m_ScalingParent;
            pictures.m_ScalingParent = box.MaskScalingTransform;
            m_QZTexturesUsed = pictures.Owner.Active;
        }
        box.OpenLunchbox(FoodTransfer, FollowLid);
        (m_TransferItem as ThermosBowl)?.PutLidOn();
    }

    protected override void OnStepStarted()
    {
        base.OnStepStarted();
        if (RecipeManager.Instance.Recipe is { } recipe)
            Corvel.Telemetry.LunchboxEndTimer(recipe.RecipeName);
        Corvel.Telemetry.LunchboxCompleted();
    }

    /// <summary>Where the dish has to be at an anchor, and how large, once it is fitted in there.</summary>
    static (Vector3 Position, Vector3 Scale) PlaceAt(Transform anchor, RecipeItem item, Action fitIn)
    {
        var dish = item.Transform;
        var now = (dish.Position, dish.LocalScale);
        (dish.Position, dish.LocalScale) = (anchor.Position, anchor.LocalScale);
        fitIn();
        var there = (dish.Position.WithZ(anchor.Position.Z), dish.LocalScale);
        (dish.Position, dish.LocalScale) = now;
        return there;
    }

    static (Vector3 Position, Vector3 Scale) PlaceBeside(Transform anchor, RecipeItem dish) => PlaceAt(anchor, dish, () =>
        {
            if (anchor.Get<BoxShape>() is { } space)
                DishPlace.Fill(space.Bounds, dish.Owner);
        });

    void FoodTransfer()
    {
        if (CustomSceneSetup is not { CatmullRomToAnchors: [.., var end] way } || m_TransferItem is not { } dish || Box is not { } box)
            return;
        var (place, size) = PlaceAt(end, dish, () => LunchboxRoom.Pack(dish, box, box.Transform.Position, box.Transform.WorldScale.X));
        var shift = place - end.Position;
        AudioManager.Instance?.PlaySFX("Interface/ItemPickUp");
        Tweens
            .Path(dish.Transform, [.. way.Select(a => a.Position + shift)], TRANSFER_ANIMATION_DURATION)
            .With(this)
            .OnUpdate(FoodTransferUpdate)
            .Done(FoodTransferComplete);
        Tweens.Scale(dish.Transform, size, TRANSFER_ANIMATION_DURATION).With(this);
    }

    void FoodTransferUpdate()
    {
        foreach (var liquid in m_TransferItemDynamicLiquid)
            liquid.ForceUpdateLiquid();
    }

    void FoodTransferComplete()
    {
        AudioManager.Instance?.PlaySFX("Food/Set1");
        // The dish rides in the box.
        m_OriginalTransferParent = m_TransferItem!.Owner.Parent;
        m_TransferItem.Owner.MoveUnder(m_ReceiverItem!.Owner);
        Tweens
            .Move(m_ReceiverItem.Transform, LunchboxManager.CenterOffset(m_ReceiverItem), CENTER_LUNCH_BOX_DURATION)
            .Ease(Ease.InOutQuad)
            .With(this)
            .Done(LunchBoxCenterComplete);
    }

    void LunchBoxCenterComplete()
    {
        m_TransferItem!.Owner.MoveUnder(m_OriginalTransferParent);
        m_LunchBoxManager!.EnableLatchButton(true, CloseLunchBox);
    }

    void CloseLunchBox()
    {
        var box = Box!;
        var dish = m_TransferItem!.Owner;
        m_LunchBoxManager!.EnableLatchButton(false, null);
        box.LunchboxAnimation?.Get<LunchboxAnimationEvents>()?.m_ItemToDeactivateWhenClosed = dish;
        box.CloseLunchbox(LunchBoxClosed, FollowLid);
        m_QZTexturesUsed = false;
    }

    void LunchBoxClosed()
    {
        Box?.QZLunchBoxTextures?.m_ScalingParent = m_OldMaskScalingTransform;
        if (GenericFunctions.GetAvailableFreeSpace() > 1)
            OnStepFinish();
        else
            GenericFunctions.ShowMessageBox(GameConstants.NO_MEMORY_KEY, "");
    }
}

public class LunchBoxFoodTransferStepView : LunchBoxFoodTransferStepView<LunchBoxFoodTransferRecipeStep>;
