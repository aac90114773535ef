using Corvel.Animations.Interpolation;
using Corvel.QZB.Inputs;

namespace Corvel.QZB;

/// <summary>A step with several tools shows a button for each beside the dish.</summary>
public partial class RevealingStepView<T>
{
    public const float BUTTON_PLACEMENT_DURATION = 1;
    public const float PADDING_BETWEEN_BUTTONS = 50;

    readonly InputLock _buttonsLock = new("ApplianceButtons");
    readonly List<ApplianceButton> m_ApplianceButtons = [];
    readonly List<InterpolationAnimation> m_ApplianceButtonAnimations = [];

    protected virtual void LoadAndPlaceButtons()
    {
        if (
            CustomSceneSetup?.m_ApplianceButtonsAnchor is not { } anchor
            || anchor.Get<BoxShape>() is not { } room
            || m_RecipeStep is not { Appliances.Count: > 0 and var count } step
        )
            return;
        var bounds = room.Bounds;
        float height = (room.Size.Y - (count - 1) * PADDING_BETWEEN_BUTTONS) / count;
        _buttonsLock.IsOn = true;
        for (int i = 0; i < count; i++)
        {
            if (RecipeAssetsLoader.LoadAssetItem<ApplianceButton>(step.Appliances[i]) is not { } button)
                continue;
            button.Owner.MoveUnder(anchor.Owner);
            button.Init(step.Appliances[i]);
            button.RegisterObserver(this);
            m_ApplianceButtons.Add(button);
            var scale = button.Transform.LocalScale;
            float now = button.Get<Collider>()?.Bounds.Size.Y ?? height;
            var place = new Vector3(
                anchor.Position.X,
                bounds.Center.Y + bounds.Extents.Y - height / 2 - i * (height + PADDING_BETWEEN_BUTTONS),
                anchor.Position.Z
            );
            m_ApplianceButtonAnimations.Add(
                Moves.Glide(
                    button.Owner,
                    place,
                    Vector3.Zero,
                    new(height * scale.X / now, height * scale.Y / now, 1),
                    BUTTON_PLACEMENT_DURATION,
                    OnButtonTargetPositionReached
                )
            );
        }
        if (m_ApplianceButtons.Count == 0)
            OnButtonTargetPositionReached(null);
        MarkTool(m_RevealingTool?.m_ItemID);
    }

    void OnButtonTargetPositionReached(SceneObject? button) => _buttonsLock.IsOn = false;

    void MarkTool(string? name)
    {
        foreach (var button in m_ApplianceButtons)
            button.SetSelected(button.m_ApplianceName == name);
    }

    protected virtual void SetTool(string applianceName)
    {
        if (applianceName != m_RevealingTool?.m_ItemID && LoadApplianceTool(applianceName) is IcingTool tool)
        {
            if (m_RevealingTool != null)
            {
                UnregisterRecipeItem(m_RevealingTool);
                DestroyNow(m_RevealingTool.Owner);
            }
            m_RevealingTool = tool;
            PlaceTool();
            SetRevealingMode();
        }
        MarkTool(applianceName);
    }

    void RemoveButtons()
    {
        if (m_ApplianceButtons.Count == 0)
            return;
        foreach (var slide in m_ApplianceButtonAnimations)
            slide.Live?.StopAnimation(false);
        OnButtonTargetPositionReached(null);
        m_ApplianceButtons.Clear();
    }
}
