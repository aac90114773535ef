using Corvel.Backtrace.Configurations;
using Corvel.Backtrace.Wrapper;
using Corvel.Configurations;
using Corvel.Extensions;
using Corvel.Initialization;

namespace Corvel.Backtrace.Initialization;

/// <summary>Turns crash reports on when the configuration says so. They stay in a folder of the game's data.</summary>
public sealed class BacktraceInitializer : ModuleInitializer
{
    static BacktraceSettingsConfiguration? s_configuration;

    public override bool IsModuleInitialized => true;

    protected override void InitializeModule()
    {
        s_configuration = Create<BacktraceSettingsConfiguration>();
        s_configuration.Name = "BacktraceSettingsConfiguration";
        s_configuration.ServerResponseReceived += ServerResponseReceived;
        s_configuration.Load();
        if (s_configuration.Enabled)
            InitializeBacktrace();
        OnSuccess();
    }

    static void ServerResponseReceived(DynamicConfiguration configuration)
    {
        if (s_configuration is null)
            return;
        s_configuration.ServerResponseReceived -= ServerResponseReceived;
        if (s_configuration.Enabled)
            InitializeBacktrace();
    }

    static void InitializeBacktrace()
    {
        var client = CrashClient.SetUp(
            "BacktraceClient",
            System.IO.Path.Combine(Paths.Data, "Reports"),
            BacktraceWrapper.QueuedAttributes?.ToDictionary() ?? []
        );
        client.RecordsSteps = s_configuration!.EnableBreadcrumbs;
        client.ReportsPerMinute = s_configuration.ReportsPerMinute;
        client.ReportsFullMemory = s_configuration.SendOutOfMemoryExceptions;
        client.StepLevels = s_configuration.BreadcrumbLogLevel;
        foreach (
            var type in typeof(BacktraceInitializer)
                .Assembly.GetTypes()
                .Where(t => !t.IsAbstract && typeof(ICorvelDynamicAttributeProvider).IsAssignableFrom(t))
        )
            client.Providers.Add(
                new DynamicAttributeProviderWrapper(((ICorvelDynamicAttributeProvider)Activator.CreateInstance(type)!).GetAttributes)
            );
        while (BacktraceWrapper.QueuedBreadcrumbs is { Count: > 0 } queue && queue.Dequeue() is var step)
            client.AddStep(step.Message, step.LogType, step.Attributes);
        client["hostname"] = "";
        client["device.name"] = "";
    }
}
