/*
 * Offers native audio calls that do nothing; AreHeadphonesPluggedIn answers false whatever is
 * connected.
 */
namespace Corvel.Audio.Interop;

public static class NativeAudio
{
    public static void Init() { }

    public static void Close() { }

    public static void ForceSpeaker() { }

    public static void SetRingSilentSwitch(bool enable) { }

    public static bool AreHeadphonesPluggedIn() => false;
}
