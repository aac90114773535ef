namespace Corvel.UI;

/// <summary>One of several ways by which fingers reach the canvases.</summary>
public interface IInputSystemController
{
    string Id { get; }
    void DisableInputSystem();
    void EnableInputSystem();
}

/// <summary>Keeps one input system on: the one that was activated last. When it goes, the one before comes back.</summary>
public static class InputSystemHandler
{
    static readonly Dictionary<string, IInputSystemController> _registeredInputSystems = [];
    static IInputSystemController? _defaultInputSystem;
    static readonly Stack<string> _idStack = [];

    public static string? CurrentSystemId => _idStack.TryPeek(out string? id) ? id : null;

    static void Tell(string message)
    {
        if (App.IsEditor)
            Log.Info(message);
    }

    static void DisableCurrentSystem()
    {
        if (CurrentSystemId is { } id && _registeredInputSystems.TryGetValue(id, out var current))
            current.DisableInputSystem();
    }

    static void Enable(IInputSystemController system)
    {
        system.EnableInputSystem();
        _idStack.Push(system.Id);
    }

    static bool IsKnown(IInputSystemController system) =>
        _registeredInputSystems.ContainsKey(system.Id) || _registeredInputSystems.ContainsValue(system);

    public static void RegisterDefaultSystem(IInputSystemController defaultSystem)
    {
        if (_defaultInputSystem is not null || IsKnown(defaultSystem))
            return;
        Tell("Registering new defaultInputSystem, '" + defaultSystem.Id + "'.");
        DisableCurrentSystem();
        _registeredInputSystems.Add(defaultSystem.Id, defaultSystem);
        _defaultInputSystem = defaultSystem;
        Enable(defaultSystem);
    }

    public static void RegisterSystem(IInputSystemController systemController, bool activeOnRegistered)
    {
        string id = systemController.Id;
        if (string.IsNullOrEmpty(id) || IsKnown(systemController))
        {
            Log.Error("Attempting to register the existing ID, " + id + ", or the existing systemcontroller is already registered.");
            return;
        }
        Tell($"Adding new input system to be managed. New system id is '{id}' and its actuveOnRegisted value is... {activeOnRegistered}");
        _registeredInputSystems.Add(id, systemController);
        if (activeOnRegistered)
            ActivateSystem(id);
        else
            systemController.DisableInputSystem();
    }

    public static void ActivateSystem(string id)
    {
        if (!_registeredInputSystems.TryGetValue(id, out var system))
            return;
        if (CurrentSystemId is { } current)
            Tell("Switching between input systems. Swapping from '" + current + "' to '" + id + "'.");
        if (CurrentSystemId == id)
            return;
        DisableCurrentSystem();
        Enable(system);
    }

    public static void DeactivateCurrentSystem()
    {
        if (_idStack.Count == 0)
            return;
        DisableCurrentSystem();
        _idStack.Pop();
        RestoreNextSystem();
    }

    /// <summary>Takes a system out; one that was refused because of its name does not take the other of that name with it.</summary>
    public static void DeregisterSystem(IInputSystemController systemController)
    {
        if (_registeredInputSystems.TryGetValue(systemController.Id, out var known) && ReferenceEquals(known, systemController))
            DeregisterSystem(systemController.Id);
    }

    public static void DeregisterSystem(string id)
    {
        if (!_registeredInputSystems.TryGetValue(id, out var system))
            return;
        Tell("Deregistering input system '" + id + "'.");
        bool isCurrent = CurrentSystemId == id;
        _registeredInputSystems.Remove(id);
        if (ReferenceEquals(system, _defaultInputSystem))
            _defaultInputSystem = null;
        if (!isCurrent)
            return;
        system.DisableInputSystem();
        _idStack.Pop();
        RestoreNextSystem();
    }

    /// <summary>Switches the system before on again, and skips those that have gone.</summary>
    static void RestoreNextSystem()
    {
        while (CurrentSystemId is { } id)
        {
            if (_registeredInputSystems.TryGetValue(id, out var system))
            {
                system.EnableInputSystem();
                return;
            }
            _idStack.Pop();
        }
        if (_defaultInputSystem is not null)
            Enable(_defaultInputSystem);
    }

    public static void DisableCurrentSystemAndEnableDefault()
    {
        DisableCurrentSystem();
        _idStack.Clear();
        if (_defaultInputSystem is not null)
            Enable(_defaultInputSystem);
    }
}
