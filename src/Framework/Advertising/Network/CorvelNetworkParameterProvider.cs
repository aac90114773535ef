using Corvel.Configurations;
using Corvel.UserData;

namespace Corvel.CorvelNetwork;

/// <summary>Tells the configuration server who asks.</summary>
public sealed class CorvelNetworkParameterProvider : IParameterProvider
{
    public string Key => "uuid";
    public string Value => CorvelUserData.Instance.PrivateId;
}
