using Corvel.Advertising;

namespace Corvel.CorvelNetwork;

/// <summary>Where the maker's own games are promoted.</summary>
public class CorvelNetworkHubConfiguration : AdWrapperConfiguration
{
    public override string Key => "CorvelNetworkHub";
}
