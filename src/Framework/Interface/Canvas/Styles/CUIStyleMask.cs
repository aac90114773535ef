namespace Corvel.UI;

/// <summary>What a style may change on a button.</summary>
[Flags]
public enum CUIStyleMask
{
    Background = 1,
    SoundEffects = 2,
    Text = 4,
    Default = int.MaxValue,
}

public static class CUIStyleMaskExtensions
{
    public static bool ShouldStyleBackground(this CUIStyleMask mask) => (mask & CUIStyleMask.Background) != 0;

    public static bool ShouldStyleText(this CUIStyleMask mask) => (mask & CUIStyleMask.Text) != 0;
}

public static class PlatformUtility
{
    /// <summary>Authors on a Mac see what a telephone shows.</summary>
    public static Platform GetTargetPlatform() => App.IsEditor && App.Platform == Platform.MacOS ? Platform.Android : App.Platform;
}

[Authored]
public class PlatformStyleMaskPair : SerializableKeyValuePair<Platform, CUIStyleMask>;
