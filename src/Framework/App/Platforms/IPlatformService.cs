/*
 * Gathers what the game asks of its platform: identity, address handling, dialogs, spinners,
 * logging and app settings.
 */
namespace Corvel.Platforms;

public interface IPlatformService
{
    string Family { get; }
    string Name { get; }
    Platform Type { get; }
    IUriHandler UriHandler { get; }
    Version? Version { get; }
    INativeDialog CreateNativeDialog();
    INativeSpinner CreateNativeSpinner();
    bool IsInstalled(string id);
    void LogNative(string tag, string message);
    void OpenAppSettings();
}
