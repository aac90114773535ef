namespace Corvel.QZB;

/// <summary>Icing in the colours of the tray.</summary>
public class IcingStepView<T> : RevealingStepView<T>, IBakingTrayListener
    where T : IcingRecipeStep
{
    public const string EVENT_ICING_START = "ICING_START";
    public const string EVENT_ICING_STOP = "ICING_STOP";

    protected override void OnWake()
    {
        base.OnWake();
        m_ItemTag = "IcingObject";
    }

    protected override void InitAppliance(ApplianceTool? appliance)
    {
        base.InitAppliance(appliance);
        if (DefaultTrayItem is not { } first)
            return;
        if (first is IcingScrollDataItem colour && m_RevealingTool is IcingTool tool)
            tool.SetBrushColor(colour.m_InlineColor, false);
        SetCanvasColor(first);
        SetCanvasEnabled(true);
        m_TrayController!.HighlightItem(first.ItemID);
    }

    /// <summary>The next tool brings what the last one held.</summary>
    protected override void SetTool(string applianceName)
    {
        base.SetTool(applianceName);
        if (m_RevealingTool is IcingTool tool && m_TrayController.Named(m_CurrentRevealColor) is IcingScrollDataItem colour)
            Load(tool, colour);
    }

    protected override void SetCanvasColor(ScrollDataItem? scrollDataItem)
    {
        if (scrollDataItem is not IcingScrollDataItem item)
            return;
        if (item is ColorScrollDataItem { IsDataInitialized: false } fresh)
            fresh.ApplyColor(""); // its turn to start may still come
        foreach (var canvas in m_Canvas)
        {
            canvas.SetColors(item.m_InlineColor, item.m_OutlineColor);
            canvas.CurrentEvaluationCheckpointID = item.ItemID;
        }
        m_CurrentRevealColor = item.ItemID;
        if (m_RevealingTool is IcingTool tool)
            Load(tool, item);
    }

    static void Load(IcingTool tool, IcingScrollDataItem item)
    {
        tool.SetBrushColor(item.m_InlineColor, true);
        if (
            tool is SyrupIcingTool { IcingToolSprite: { } bottle }
            && item is SyrupColorScrollDataItem { ScrolLDataSprite: { } syrup }
            && ReferenceEquals(bottle.AtlasData, syrup.AtlasData)
        )
            bottle.SpriteId = syrup.SpriteId;
    }

    public SceneObject? MakeForHand(string item)
    {
        if (m_RevealingTool is not IcingTool { IsDestroyed: false } tool || m_TrayController.Named(item) is not IcingScrollDataItem colour)
            return null;
        var another = Copy(tool);
        Load(another, colour);
        return another.Owner;
    }

    protected override void OnCanvasTouched(RevealingCanvas canvas)
    {
        base.OnCanvasTouched(canvas);
        if (m_RevealingTool is IcingTool tool)
            SendEvent(EVENT_ICING_START, tool.m_IcingTool);
    }

    protected override void OnCanvasTouchEnded(RevealingCanvas canvas)
    {
        base.OnCanvasTouchEnded(canvas);
        SendEvent(EVENT_ICING_STOP, null);
    }
}

public class IcingStepView : IcingStepView<IcingRecipeStep>;
