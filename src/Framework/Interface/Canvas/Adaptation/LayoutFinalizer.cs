/*
 * Switches layout components off once a layout pass has completed, so that they stop moving
 * things. OnWake finds or adds the CanvasElementEvents that reports the completion, and the
 * handler listens only while this component is enabled. A mask selects the kinds of component, and
 * two flags select whether the owner, its children or both are affected.
 */
namespace Corvel.UI;

[Flags]
public enum LayoutComponentMask
{
    AspectRatioFitter = 1,
    CanvasScalar = 2,
    ContentSizeFitter = 4,
    LayoutElement = 8,
    LayoutGroup = 16,
    /// <summary>
    /// Has every bit of the kinds above set, so each test against the mask succeeds.
    /// </summary>
    Default = int.MaxValue,
}

/// <summary>Lays out once and then lets things stand where they are.</summary>
public class LayoutFinalizer : Component
{
    [Authored]
    LayoutComponentMask _componentsMask = LayoutComponentMask.Default;

    [Authored]
    bool _includeChildren;

    [Authored]
    bool _includeSelf = true;

    CanvasElementEvents? _events;

    protected override void OnWake() => _events = Get<CanvasElementEvents>() ?? Owner.Add<CanvasElementEvents>();

    protected override void OnEnabled() => _events!.LayoutCompleted += OnLayoutCompleted;

    protected override void OnDisabled() => _events!.LayoutCompleted -= OnLayoutCompleted;

    /// <summary>
    /// Stays subscribed after the first pass, so a later one switches off again whatever was
    /// enabled in between.
    /// </summary>
    void OnLayoutCompleted()
    {
        void SwitchOff<T>(LayoutComponentMask kind)
            where T : Component
        {
            if ((_componentsMask & kind) != 0)
                SetBehavioursEnabled<T>(Owner, false, _includeChildren, _includeSelf);
        }
        SwitchOff<AspectFitter>(LayoutComponentMask.AspectRatioFitter);
        SwitchOff<ContentFitter>(LayoutComponentMask.ContentSizeFitter);
        SwitchOff<LayoutSize>(LayoutComponentMask.LayoutElement);
        SwitchOff<WidgetLayout>(LayoutComponentMask.LayoutGroup);
    }

    /// <summary>
    /// The list is borrowed from a pool and goes back when the method ends, so it must not be kept.
    /// Without includeSelf, components that sit on the root itself are left as they are.
    /// </summary>
    public static void SetBehavioursEnabled<T>(SceneObject root, bool enabled, bool includeChildren, bool includeSelf)
        where T : Component
    {
        using var lease = Pooled<T>.Borrow(out var found);
        if (includeChildren)
            root.GetAllInChildren(found, true);
        else
            root.GetAll(found);
        foreach (var component in found)
            if (includeSelf || !ReferenceEquals(component.Owner, root))
                component.Enabled = enabled;
    }
}
