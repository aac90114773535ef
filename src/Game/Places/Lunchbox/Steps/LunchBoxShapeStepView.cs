using Corvel.QZB.Hints;

namespace Corvel.QZB;

public class LunchBoxShapeStepView<T> : LunchBoxCustomizationStepView<T>
    where T : LunchBoxCustomizationRecipeStep
{
    public const string FirstShape = "Lunchbox1";

    /// <summary>Points at the box that lies there while none is chosen.</summary>
    [Authored]
    Hint? _boxHint;

    bool _isChosen;

    protected override bool IsLidIdle => true;

    public override void StartOpeningSequence()
    {
        base.StartOpeningSequence();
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

    public override void OnViewOpened()
    {
        base.OnViewOpened();
        ReadOwnedAhead(ShapeLayer.ShapesPath);
    }

    protected override void OnStepStarted()
    {
        base.OnStepStarted();
        string? chosen = m_LunchBoxManager?.ShapeLayer?.LunchboxName;
        ShowFirstShape();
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
            OfferBox();
        else
            OfferNext();
        if (RecipeManager.Instance.Recipe is not { } recipe)
            return;
        Corvel.Telemetry.LunchboxStarted(recipe.RecipeName);
        Corvel.Telemetry.LunchboxStartTimer(recipe.RecipeName);
    }

    /// <summary>No child finds a bare counter. The box is as large as the next steps show it, clear of the tray.</summary>
    void ShowFirstShape()
    {
        if (m_LunchBoxManager is not { ShapeLayer: { LunchboxShape: null } empty } manager)
            return;
        empty.SwitchLunchboxShape(FirstShape);
        if (empty.LunchboxShape is { } shape)
            manager.Transform.LocalScale = shape.GetShapeScale(false);
        SetDown(manager);
    }

    void SetDown(LunchboxManager manager)
    {
        manager.Transform.Position = BesideTabs(manager.Transform.Position);
        if (manager.CurrentShape is { } shape)
            Moves.Arrive(shape.Owner);
    }

    /// <summary>The one that lies there is as good as any of the tray.</summary>
    void OfferBox()
    {
        InviteToTray();
        if (m_LunchBoxManager is not { Lid: { } lid } box)
            return;
        lid.Touched += TakeBox;
        if (_boxHint == null)
            return;
        _boxHint.Transform.Position = box.Transform.Position.WithZ(_boxHint.Transform.Position.Z);
        _boxHint.ShowWhile(() => !_isChosen);
    }

    void TakeBox()
    {
        var box = m_LunchBoxManager!;
        string shape = box.ShapeLayer!.LunchboxName;
        AddItemsForTelemetry(shape, false);
        FrameChosen(shape);
        Moves.Cheer(box.Transform, box.Transform.Position.WithZ(1));
        OnChosen();
    }

    void OnChosen()
    {
        _isChosen = true;
        StopOffering();
        ShowNextButton();
    }

    void StopOffering() => m_LunchBoxManager?.Lid?.Touched -= TakeBox;

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        StopOffering();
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
        OnChosen();
    }
}

public class LunchBoxShapeStepView : LunchBoxShapeStepView<LunchBoxShapeRecipeStep>;
