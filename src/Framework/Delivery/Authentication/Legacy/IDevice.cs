namespace Corvel.Authentication.Legacy;

public interface IDevice
{
    /// <summary>The device itself says that it is one of the makers' own. Few devices let that be changed.</summary>
    bool IsInternal { get; set; }

    /// <summary>The makers' own network counts too.</summary>
    bool UseNetworkValidation { get; }
    string Name { get; }
    void Log(string message);
}
