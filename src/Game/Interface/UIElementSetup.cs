using System.Collections;

namespace Corvel.QZB.UI;

/// <summary>Makes an element known by its name as soon as there is somebody to tell.</summary>
public class UIElementSetup : Component
{
    protected override void OnStart() => StartRoutine(Register());

    IEnumerator Register()
    {
        IUIService? service;
        while (!CoreServices.TryGet(out service))
            yield return null;
        if (Get<IUIElement>() is { } element)
            service.Add(element);
    }

    protected override void OnDestroyed()
    {
        StopAllRoutines();
        if (CoreServices.TryGet<IUIService>(out var service) && Get<IUIElement>() is { } element)
            service.Remove(element);
    }
}
