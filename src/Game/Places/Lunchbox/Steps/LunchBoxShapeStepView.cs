namespace Corvel.QZB;

public class LunchBoxShapeStepView<T> : LunchBoxCustomizationStepView<T>, IBakingTrayListener
    where T : LunchBoxCustomizationRecipeStep
{
    readonly List<SceneObject> _shapes = []; // else each would be read when it is touched

    protected override bool IsLidIdle => true;

    protected override void LoadStep()
    {
        base.LoadStep();
        foreach (var list in m_RecipeStep?.TrayData?.ScrollDatas.Values ?? [])
        foreach (var item in list.ScrollItems)
            if (Rewards?.IsItemOwned(item.m_ItemId) == true && LunchboxBuilder.Template(ShapeLayer.ShapesPath, item.m_ItemId) is { } shape)
                _shapes.Add(shape);
    }

    public override void StartOpeningSequence()
    {
        base.StartOpeningSequence();
        if (m_LunchBoxManager is { CurrentShape: { } shape })
            GrowBack(m_LunchBoxManager.Transform, shape);
        if (
            RecipeManager.Instance.LunchBoxBackgroundOnTopOfDrawing
            || m_LunchBoxManager?.CurrentShape != null
            || m_LunchBoxManager is not { DrawingLayer: { } drawing, BackgroundLayer: { } background }
        )
            return;
        var (a, b) = (drawing.Transform, background.Transform);
        (a.LocalPosition, b.LocalPosition) = (
            a.LocalPosition with
            {
                Z = b.LocalPosition.Z,
            },
            b.LocalPosition with
            {
                Z = a.LocalPosition.Z,
            }
        );
    }

    /// <summary>To be decorated the box was made smaller. A child who comes back finds it as it was chosen.</summary>
    void GrowBack(Transform box, LunchboxShape shape)
    {
        Tweens.Move(box, InSight(shape.GetShapePosition(true), 1), MOVE_LUNCH_BOX_TO_START_ANCHOR).With(this);
        Tweens.Scale(box, Vector3.One, MOVE_LUNCH_BOX_TO_START_ANCHOR).With(this);
    }

    public override void OnViewOpened()
    {
        base.OnViewOpened();
        ReadOwnedAhead(ShapeLayer.ShapesPath);
    }

    public SceneObject? MakeForHand(string item)
    {
        if (
            Rewards?.IsItemOwned(item) != true
            || LunchboxBuilder.Template(ShapeLayer.ShapesPath, item) is not { } template
            || !LunchboxShape.LUNCH_BOX_ANCHORS.TryGetValue(item, out var places)
        )
            return null;
        var box = Copy(template);
        box.Transform.LocalScale = places.m_FullViewCustomizationAnchor.m_LocalScale * m_LunchBoxManager!.Transform.LocalScale.X;
        return box;
    }

    public override bool OnItemTouchDrop(ItemContainer item)
    {
        base.OnItemTouchDrop(item);
        if (!IsOwned(item) || m_LunchBoxManager?.CurrentShape is not { } box)
            return false;
        Moves.Land(box.Owner, item.Owner);
        return true;
    }

    protected override void OnStepStarted()
    {
        base.OnStepStarted();
        string? chosen = m_LunchBoxManager?.ShapeLayer?.LunchboxName;
        string last = "";
        if (Rewards is { } rewards)
        {
            foreach (var item in Strip?.ScrollData?.ComponentList ?? [])
            {
                if (!rewards.IsItemOwned(item.ItemID))
                    break;
                last = item.ItemID;
            }
            if (ItemExistInScrollData(last))
                m_TrayController!.AutoScrollOnStart = false;
        }
        m_TrayController?.OpenTray(true);
        if (last.Length > 0)
            ScrollNear(last);
        FrameChosen(chosen);
        if (string.IsNullOrEmpty(chosen))
            m_TrayController.Live?.InviteWhile(null);
        else
            OfferNext();
        if (RecipeManager.Instance.Recipe is not { } recipe)
            return;
        Corvel.Telemetry.LunchboxStarted(recipe.RecipeName);
        Corvel.Telemetry.LunchboxStartTimer(recipe.RecipeName);
    }

    void SetDown(LunchboxManager manager)
    {
        manager.Transform.Position = InSight(manager.Transform.Position, manager.Transform.LocalScale.X);
        if (manager.CurrentShape is { } shape)
            Moves.Arrive(shape.Owner);
    }

    public override void OnItemTouchTap(ItemContainer item)
    {
        base.OnItemTouchTap(item);
        if (!IsOwned(item))
        {
            PlayGiftSelectedSequence(item.ItemID ?? "");
            return;
        }
        var before = m_LunchBoxManager?.CurrentShape;
        m_LunchBoxManager?.ShapeLayer?.SwitchLunchboxShape(item.ItemID ?? "");
        if (m_LunchBoxManager is { } box && box.CurrentShape != before)
            SetDown(box);
        ShowNextButton();
    }
}

public class LunchBoxShapeStepView : LunchBoxShapeStepView<LunchBoxShapeRecipeStep>;
