using Corvel.Hardware.Devices;
using Corvel.Hardware.Services;

namespace Corvel.QZB;

/// <summary>What the game does differently on a weak or small device.</summary>
public sealed class CustomHardwareManager : Singleton<CustomHardwareManager>
{
    public const int MEMORY_512 = 512;
    public const float SMALL_SCREEN_THRESHOLD = 4.1f;

    public bool IsLowEndDevice() => CoreServices.Get<IHardwareService>() is not { SystemMemorySize: > MEMORY_512 };

    public bool IsSmallScreenDevice() =>
        CoreServices.Get<IHardwareService>()?.GetDevice<IDisplay>() is not { PhysicalSize: > SMALL_SCREEN_THRESHOLD };
}

/// <summary>The camera behind all others: the colour of what nobody draws.</summary>
public static class BackgroundColorCameraManager
{
    static Camera? m_BackgroundColorCamera;

    static BackgroundColorCameraManager() => Statics.OnReset(() => m_BackgroundColorCamera = null);

    public static void InitializeBackgroundCamera(SceneObject? cameraPrefab, Color color)
    {
        if (cameraPrefab == null)
            return;
        var made = EngineObject.Copy(cameraPrefab);
        made.Keep();
        m_BackgroundColorCamera = made.GetInChildren<Camera>(true);
        ChangeCameraColor(color);
    }

    public static void ChangeCameraColor(Color color) => m_BackgroundColorCamera.Live?.Background = color;
}

public class InactivityTimerName : TypeSafeEnum
{
    public static readonly InactivityTimerName PULSING_HINT1 = new();

    public static implicit operator InactivityTimerName(string value) => CastedImplicitOperator<InactivityTimerName>(value);
}
