/*
 * Contracts between the game and its analytics: events are made and logged by type through
 * IEventService, and each is an IEvent that carries properties and can be delayed.
 * ConfigurationsUserProperties passes the values it is given on to CorvelTelemetry as user
 * properties.
 */
using Corvel.Analytics.Events;

namespace Corvel.Analytics.Services
{
    public interface IEventService
    {
        T Create<T>()
            where T : class, IEvent, new();
        T Get<T>()
            where T : class, IEvent, new();
        void LogEvent<T>()
            where T : class, IEvent, new();
        void LogEventWithDelay<T>(float duration)
            where T : class, IEvent, new();
    }
}

namespace Corvel.Analytics.Events
{
    public interface IEvent : IDisposable
    {
        TelemetryEvent? TelemetryEvent { get; }
        void Create();
        void AddProperty(string key, string value);
        void DelayBy(float duration);
        void Build();
        event Action? DelayComplete;
    }
}

namespace Corvel.Analytics.Configurations
{
    using Corvel.Configurations.Analytics;

    /// <summary>Configurations tell here which source they were read from.</summary>
    public sealed class ConfigurationsUserProperties : IUserProperties
    {
        /// <summary>
        /// Write only: nothing is kept here, so a value cannot be read back through it.
        /// </summary>
        public string this[string name]
        {
            set => CorvelTelemetry.SetUserProperty(name, value);
        }
    }
}
