namespace Corvel.QZB;

/// <summary>What the steps that decorate the lunchbox share: the box, the tray with its gifts, and the photographs at the end.</summary>
public partial class LunchBoxCustomizationStepView<T> : RecipeStepView<T>, IBakingTrayListener
    where T : LunchBoxCustomizationRecipeStep
{
    public const float MOVE_LUNCH_BOX_TO_START_ANCHOR = 0.5f;
    public const float QZ_HEADSHAKE_ANIM_LENGTH = 1.9f;
    public const string LUNCH_BOX_MANAGER_COMPONENT = "LunchBoxManager";
    public const string NEW_REWARD_PARTICLE_SYSTEM_PATH = "Prefabs/GameScene/Tray/NewRewardParticleSystem";
    const float WideScreen = 1.4f;
    const float TabsReachIn = 260;
    const float BelowEdge = 6;

    protected LunchboxManager? m_LunchBoxManager;
    readonly Queue<bool> m_OpeningSequenceAnimations = [];
    string m_LastReward = "";
    readonly List<string> _selectedItems = [];

    public LunchboxManager? CurrentLunchboxManager => m_LunchBoxManager;

    /// <summary>What the tray frames again after a touch on a gift that is still shut.</summary>
    protected string Chosen { private get; set; } = "";

    public virtual bool IsTelemetryHandledByTap() => true;

    /// <summary>All is done in the tray, nothing on the lid itself.</summary>
    protected virtual bool IsLidIdle => false;

    protected static IRewardsService? Rewards => CoreServices.Get<IRewardsService>();

    /// <summary>What was not earned yet cannot be used.</summary>
    protected static bool IsOwned(ItemContainer item) => Rewards?.IsItemOwned(item.ItemID ?? "") ?? true;

    /// <summary>A tap in the tray is answered at once: the pictures that it shows are there already.</summary>
    protected void ReadOwnedAhead(string pathOfItem)
    {
        string owned = "";
        foreach (var item in Strip?.ScrollData?.ComponentList ?? [])
            if (Rewards?.IsItemOwned(item.ItemID) ?? true)
                owned += $" item=\"{pathOfItem}{item.ItemID}\"";
        Foresight.PrepareMore(owned, pathOfItem, (int)CorvelSprite.ScreenScale);
    }

    protected ScrollItemController? Strip => m_TrayController?.TrayDataController?.m_ScrollItemController;

    // ---- opening ----

    public override void StartOpeningSequence()
    {
        m_LunchBoxManager =
            RecipeManager.Instance.GetRecipeItem<RecipeItem>(LUNCH_BOX_MANAGER_COMPONENT, BakingEnums.eComponentTypes.RECIPE_ITEM)
            as LunchboxManager;
        m_LunchBoxManager.Live?.Owner.Active = true;
        m_LunchBoxManager.Live?.m_ItemState = RecipeItem.eItemState.DISPLAYED; // so that it goes along to the counter
        if (RecipeStep is not { UseFullLunchBoxView: true } || m_LunchBoxManager?.CurrentShape is not { } shape)
        {
            base.StartOpeningSequence();
            return;
        }
        var box = m_LunchBoxManager.Transform;
        var scale = shape.GetShapeScale(false);
        var place = InSight(shape.GetShapePosition(false), scale.X);
        m_OpeningSequenceAnimations.Enqueue(true);
        m_OpeningSequenceAnimations.Enqueue(true);
        Tweens.Move(box, place, MOVE_LUNCH_BOX_TO_START_ANCHOR).With(this).Done(OnMoved);
        Tweens.Scale(box, scale, MOVE_LUNCH_BOX_TO_START_ANCHOR).With(this).Done(OnMoved);
    }

    /// <summary>The box makes room for the tray and its tabs, and its handle stays in the picture.</summary>
    protected Vector3 InSight(Vector3 place, float size)
    {
        if (
            m_LunchBoxManager is not { CurrentShape: { } shape, Transform: var box }
            || DishPlace.SeenBounds(shape.Owner, "Default") is not { Max: var corner }
        )
            return place;
        var reach = (corner - box.Position) * (size / box.LocalScale.X);
        return new Vector3(
            MathF.Min(place.X, Window.Width / 2f - TabsReachIn - reach.X),
            MathF.Min(place.Y, Window.Height / 2f - BelowEdge - reach.Y),
            place.Z
        );
    }

    void OnMoved()
    {
        m_OpeningSequenceAnimations.TryDequeue(out _);
        if (m_OpeningSequenceAnimations.Count == 0)
            base.StartOpeningSequence();
    }

    public override void OnViewOpened()
    {
        base.OnViewOpened();
        m_LastReward = SaveManager.Instance.Load(GameConstants.LAST_REWARD_GAINED_ITEM_ID, "") ?? "";
        if (m_LastReward.Length > 0 && ItemExistInScrollData(m_LastReward))
            m_TrayController!.PulseItem(m_LastReward, true);
    }

    protected override void OnStepStarted()
    {
        base.OnStepStarted();
        m_LunchBoxManager.Live?.IsTicklish = IsLidIdle;
        if (m_TrayController != null)
            OpenNewRewards(m_TrayController);
    }

    /// <summary>Who comes back to a step sees what it has chosen there.</summary>
    protected void FrameChosen(string? item)
    {
        if (string.IsNullOrEmpty(item) || !ItemExistInScrollData(item))
            return;
        Chosen = item;
        m_TrayController!.HighlightItem(item);
    }

    /// <summary>Everything may stay as it is.</summary>
    protected void OfferNext()
    {
        ShowNextButton();
        m_TrayController.Live?.InviteWhile(null, () => true);
    }

    static List<string> NewRewards => [.. Rewards?.LastUnseenRewards ?? []];

    /// <summary>The tray begins with the tab that holds what the child has just won.</summary>
    void OpenNewRewards(BakingTrayController tray)
    {
        tray.TabSelected += ShowNewRewards;
        string? won = NewRewards.FirstOrDefault();
        var tabs = m_RecipeStep?.TrayData?.ScrollDatas.Values ?? [];
        int tab = tabs.ToList().FindIndex(list => list.ScrollItems.Exists(item => item.m_ItemId == won));
        if (tab > 0)
            tray.SelectTab(tab);
        else
            ShowNewRewards();
    }

    /// <summary>What the child has just won twinkles near the middle of the tray.</summary>
    void ShowNewRewards()
    {
        var won = NewRewards;
        if (won.Count == 0 || !ItemExistInScrollData(won[0]) || m_TrayController == null)
            return;
        m_TrayController.AutoScrollOnStart = false;
        if (m_TrayController is CenteredTrayController centered)
            centered.m_NoSnapOnTrayOpen = false;
        m_TrayController.OpenTray(true);
        ScrollNear(won[0]);
        var sparkles = Assets.ByPath<SceneObject>(NEW_REWARD_PARTICLE_SYSTEM_PATH);
        foreach (string item in won)
        {
            if (Strip!.ScrollData!.GetScrollDataItemItemByItemID(item)?.ToBeDisplayed?.GetInChildren<BakingPulseHint>(true) is not { } hint)
                continue;
            hint.StartPulsing(false, false);
            if (sparkles != null)
                Copy(sparkles, hint.Transform);
        }
        Rewards?.MarkLastRewardAsSeen();
    }

    protected void ScrollNear(string item)
    {
        if (Strip is not { } strip)
            return;
        strip.ScrollTo(strip.ScrollVelocity, strip.GetItemIndexByItemId(item) - (Window.Aspect > WideScreen ? 3 : 2), false);
    }

    public bool ItemExistInScrollData(string itemID) => Strip?.ScrollData?.GetScrollDataItemItemByItemID(itemID) is not null;

    // ---- the tray ----

    public virtual void OnItemTouchTap(ItemContainer item)
    {
        if (IsTelemetryHandledByTap())
            AddItemsForTelemetry(item.ItemID ?? "", false);
        OnItemTouched(item);
        if (IsOwned(item))
            Chosen = item.ItemID ?? "";
    }

    public virtual void OnItemTouchDrag(ItemContainer item) => OnItemTouched(item);

    /// <summary>Carried over or tapped, it is chosen; a colour or a pattern then goes home.</summary>
    public virtual bool OnItemTouchDrop(ItemContainer item)
    {
        OnItemTouchTap(item);
        return false;
    }

    void OnItemTouched(ItemContainer item)
    {
        ResetReward(item.ItemID ?? "", false);
        item.Owner.GetInChildren<BakingPulseHint>(true)?.StopPulsing(false, false, null);
    }

    /// <summary>
    /// A gift that is still shut shows how it is earned. Then the tray goes back to what the child has, and the frame to what it has chosen.
    /// </summary>
    public void PlayGiftSelectedSequence(string gift)
    {
        var tray = m_TrayController as LunchboxTrayController;
        if (Strip?.ScrollData?.GetScrollDataItemItemByItemID(gift)?.ToBeDisplayed is { } box)
        {
            Moves.Refuse(box.Transform);
            tray?.GiftHint.Live?.ShowAt(box.Transform, Rewards?.DishesUntil(gift) ?? 0);
        }
        m_TrayController?.HighlightChosen(Chosen);
        tray?.ScrollToNearestUnlocked(QZ_HEADSHAKE_ANIM_LENGTH);
    }

    public void ResetReward(string itemID, bool forced)
    {
        if (m_LastReward.Length == 0 || !forced && itemID != m_LastReward || !ItemExistInScrollData(m_LastReward))
            return;
        m_TrayController!.StopPulsingItems(true, true, null);
        SaveManager.Instance.Save(GameConstants.LAST_REWARD_GAINED_ITEM_ID, "");
    }

    public void AddItemsForTelemetry(string itemID, bool canSelectMultiple)
    {
        if (_selectedItems.Count > 0 && !canSelectMultiple)
            _selectedItems[0] = itemID;
        else
            _selectedItems.Add(itemID);
    }

    public void RemoveItemForTelemetry(string itemID) => _selectedItems.Remove(itemID);

    // ---- the end ----

    protected override void OnStepFinish()
    {
        foreach (string item in _selectedItems)
            AddItemToTelemetry(item);
        base.OnStepFinish();
        if (RecipeStep is { TakeScreenshotsOnStepEnd: true } && m_LunchBoxManager?.ShapeLayer is { } shape)
        {
            RecipeManager.Instance.m_LunchBoxID = shape.LunchboxName;
            TakeScreenshots();
        }
        ResetReward("", true);
    }
}

public class LunchBoxCustomizationStepView : LunchBoxCustomizationStepView<LunchBoxCustomizationRecipeStep>;
