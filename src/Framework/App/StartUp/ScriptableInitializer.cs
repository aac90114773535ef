using System.Reflection;

namespace Corvel.Initialization;

public interface IInvocable
{
    void Invoke();
}

/// <summary>Something to do when start-up is over.</summary>
public abstract class ScriptableAction : DataAsset, IInvocable
{
    public abstract void Invoke();
}

/// <summary>A piece of start-up. It tells its outcome exactly once, at once or frames later.</summary>
public abstract class ScriptableInitializer : DataAsset
{
    [Authored]
    bool _haltOnFailure;

    bool _isInitialized;

    public event Action<ScriptableInitializer>? Failed;
    public event Action<ScriptableInitializer>? Succeeded;

    public bool HaltOnFailure => _haltOnFailure;
    public virtual bool IsInitialized => _isInitialized;

    void Reset()
    {
        _isInitialized = false;
        Failed = null;
        Succeeded = null;
    }

    protected override void OnDisabled() => Reset();

    protected override void OnEnabled() => Reset();

    public abstract void Initialize();

    protected virtual void OnFailure()
    {
        _isInitialized = false;
        Failed?.Invoke(this);
    }

    protected virtual void OnSuccess()
    {
        _isInitialized = true;
        Succeeded?.Invoke(this);
    }
}

/// <summary>Starts one service of the framework.</summary>
public abstract class ModuleInitializer : ScriptableInitializer
{
    public List<ModuleInitializer> Dependencies = [];

    public override bool IsInitialized => base.IsInitialized && IsModuleInitialized;
    protected virtual bool IsEnabled => true;
    protected abstract void InitializeModule();
    public abstract bool IsModuleInitialized { get; }

    public override void Initialize()
    {
        try
        {
            var missing = Dependencies.Where(d => d != null && !d.IsInitialized).Select(d => d.GetType().Name).ToArray();
            if (missing.Length > 0)
                Fail("Uninitialized dependencies (" + string.Join(", ", missing) + ").");
            if (IsInitialized)
            {
                Succeed();
                return;
            }
            if (!IsEnabled)
                Fail("Module is disabled.");
            InitializeModule();
        }
        catch (Exception e)
        {
            if (HaltOnFailure)
                Log.Exception(e, this);
            else
                Log.Warning($"{e.GetType().Name}: {e.Message}", this);
            OnFailure();
        }
    }

    protected void Succeed() => OnSuccess();

    protected void Fail(string reason = "") => throw new ApplicationException(GetType().Name + (reason.Length > 0 ? ": " + reason : ""));
}

/// <summary>A module with settings of its own, which may switch it off.</summary>
public abstract class ModuleInitializer<T> : ModuleInitializer
    where T : ModuleSettings
{
    protected T? Settings { get; private set; }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Settings = FrameworkSettings.Instance?.Get<T>();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        Settings = null;
    }

    protected override bool IsEnabled => Settings == null || Settings.IsEnabled;
}

public abstract class ModuleSettings : DataAsset
{
    [Authored]
    bool _isEnabled = true;
    public bool IsEnabled
    {
        get => _isEnabled;
        set => _isEnabled = value;
    }
}

public abstract class PlatformSpecificModuleSettings : ModuleSettings;

[Attributes.ResourcePath("Initialization/FrameworkSettings")]
public sealed class FrameworkSettings : ScriptableSingleton<FrameworkSettings>
{
    [Authored]
    ModuleSettings[] _settings = [];
    public ModuleSettings[] Settings => _settings;

    public T? Get<T>()
        where T : ModuleSettings => _settings.OfType<T>().FirstOrDefault();
}

/// <summary>The game's own part of start-up.</summary>
public abstract class GameInitializer : ScriptableInitializer
{
    protected abstract void InitializeGame();

    public override void Initialize()
    {
        try
        {
            InitializeGame();
            OnSuccess();
        }
        catch
        {
            OnFailure();
            throw;
        }
    }
}

public static class InitializerUtility
{
    public static void DontDestroyOnLoad(EngineObject?[]? objects)
    {
        foreach (var o in objects ?? [])
            if (o != null)
                ((o as SceneObject) ?? (o as Component)?.Owner)?.Keep();
    }

    public static T[] Instantiate<T>(T?[]? templates)
        where T : EngineObject => [.. (templates ?? []).Where(t => t != null).Select(t => EngineObject.Copy(t!))];

    public static T? CreateResourceInstance<T>(string path)
        where T : EngineObject =>
        string.IsNullOrEmpty(path) || Assets.ByPath<T>(path) is not { } template ? null : EngineObject.Copy(template);
}
