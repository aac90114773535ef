/*
 * Sets where key navigation starts in a gate: Shape has its own first object, other kinds share
 * the default, and a missing object leaves the current selection alone.
 */
using Corvel.UI;

namespace Corvel.AgeGates;

/// <summary>What the arrow keys begin with.</summary>
public class AgeGateEventSystemInitializer : Component
{
    [Authored]
    SceneObject? _defaultFirstSelected;

    [Authored]
    SceneObject? _shapeGateFirstSelected;

    [Authored]
    WidgetEvents? _eventSystem;

    public void Initialize(AgeGateChallengeType type)
    {
        var first = type == AgeGateChallengeType.Shape ? _shapeGateFirstSelected : _defaultFirstSelected;
        _eventSystem.Live?.FirstSelected = first;
        if (first != null)
            CUIEventSystem.SetSelectedGameObject(first);
    }
}
