using System.Collections;
using Corvel.Authentication;

namespace Corvel.Configurations.Filtering;

public sealed class InternalDeviceFilter : ConfigurationFilter
{
    readonly IAuthenticationService? _service = CoreServices.Get<IAuthenticationService>();
    readonly bool _wasAuthenticated;
    FilterableConfiguration? _configuration;

    public InternalDeviceFilter()
    {
        _wasAuthenticated = _service?.IsAuthenticated ?? false;
        _service?.Updated += OnUpdated;
    }

    public override void Process(FilterableConfiguration configuration, object data)
    {
        _configuration = configuration;
        base.Process(configuration, data);
    }

    protected override bool AreRequirementsMet(Hashtable entry) => _service is { IsAuthenticated: true };

    void OnUpdated(IAuthenticationService service)
    {
        _service!.Updated -= OnUpdated;
        if (_configuration != null && _service.IsAuthenticated != _wasAuthenticated)
            _configuration.Load();
        _configuration = null;
    }
}
