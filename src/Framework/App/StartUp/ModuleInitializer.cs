namespace Corvel.Initialization;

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
        Settings = FrameworkSettings.Instance?.Get<T>() ?? Create<T>(); // without a document the defaults hold
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        Settings = null;
    }

    protected override bool IsEnabled => Settings == null || Settings.IsEnabled;
}
