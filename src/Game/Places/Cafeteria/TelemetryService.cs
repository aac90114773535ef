/*
 * Looks the event service up in CoreServices at each access, so nothing is kept and Initialize is
 * empty.
 */
using Corvel.Analytics.Services;

namespace Corvel.QZB.Telemetry;

public interface ITelemetryService
{
    void Initialize();
    IEventService? EventService { get; }
}

public sealed class TelemetryService : ITelemetryService
{
    public void Initialize() { }

    public IEventService? EventService => CoreServices.Get<IEventService>();
}
