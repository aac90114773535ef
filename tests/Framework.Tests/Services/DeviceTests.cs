/*
 * Checks what the hardware layer reports about sensors, the screen and the pen. Sensor and pen
 * values are planted in the static Inputs, the start-up scene supplies the permissions service
 * where one is needed, and the assertions read back through the devices. xUnit builds a new object
 * for each test case, so the Launch in the field is fresh every time and Dispose ends it.
 */
using Corvel.Hardware.Devices;
using Corvel.Hardware.Screens;
using Corvel.Hardware.Services;

namespace Corvel.Framework.Tests.Services;

public sealed class DeviceTests : IDisposable
{
    readonly Launch launch = new();

    public void Dispose() => launch.Dispose();

    [Fact]
    public void The_computer_has_the_devices_that_report_something()
    {
        launch.Run();
        var permissions = CoreServices.Get<Corvel.Permissions.IPermissionsService>()!;
        // Nothing has been planted yet, so no gyroscope is found. The second service is built
        // after the Inputs are filled and then finds all three devices.
        Assert.Null(new HardwareService(permissions).GetDevice<IGyroscope>());
        Inputs.TiltSensor = () => new Vector3(0, -1, 0);
        Inputs.Gyroscope = new Gyroscope { RotationRate = new Vector3(0, 0, 2) };
        Inputs.Compass = new Compass { TrueHeading = 90 };
        var service = new HardwareService(permissions);
        Assert.Equal(-1, service.GetDevice<IAccelerometer>()!.GetEvent(0).Acceleration.Y);
        Assert.Equal((2, 90), (service.GetDevice<IGyroscope>()!.RotationRate.Z, service.GetDevice<ICompass>()!.TrueHeading));
        Assert.Throws<ArgumentNullException>("index", () => service.GetDevice<ICompass>(-1));
        // A level below zero has to go together with the status "Unknown", whatever machine runs
        // the test.
        Assert.Equal(Device.BatteryStatus == "Unknown", new GenericBattery().Level < 0);
    }

    [Fact]
    public void Proportions_of_the_screen_stay_within_limits()
    {
        using var display = new GenericDisplay { MaxAspectRatio = 1.2f, MinAspectRatio = -1 };
        Assert.Equal((1.2f, 0f), (display.ContentAspectRatio, display.MinAspectRatio));
        // Full height is kept: 1080 × 1.5 = 1620 wide, and the 300 left over are split into
        // margins of 150. In the next line the width is the limit: 1080 / 0.6 = 1800 high.
        Assert.Equal(new Area(150, 0, 1620, 1080), GenericDisplay.GetRectWithAspect(1.5f, new Vector2(1920, 1080)));
        Assert.Equal(1800, GenericDisplay.GetRectWithAspect(0.6f, new Vector2(1080, 1920)).Height, 0.01);
        // The ratio 1 lies on the border of both profiles. The one found also covers 0.5, so it is
        // "a": the null is skipped and the first match wins.
        Assert.True(
            GenericDisplay.TryGetAspectProfile(
                [null, new ScreenAspectProfile("a", 0, 1), new ScreenAspectProfile("b", 1, 3)],
                1,
                out var found
            ) && found!.IsApplicable(0.5f)
        );
        Assert.Equal(0, GenericDisplay.PixelsToInches(100, 0));
        int changes = 0;
        display.AspectRatioChanged += _ => changes++;
        display.OnUpdate();
        display.Resolution = new Vector2Int(1280, 720);
        display.IsFullScreen = true;
        display.OnUpdate();
        Assert.Equal(
            (0, new Vector2Int(1366, 768), FullScreenMode.Borderless, true),
            (changes, display.Resolution, display.FullScreenMode, Window.IsFullScreen)
        );
        // The update right after the switch raised no event. These two together raise exactly one.
        display.OnUpdate();
        display.OnUpdate();
        Assert.Equal(1, changes);
    }

    [Fact]
    public void A_pen_tells_how_it_is_held()
    {
        Assert.True(Vector2.Distance(GenericStylus.ToUnitCirclePoint(0, MathF.PI / 2), new Vector2(0, -1)) < 0.001f);
        Assert.Throws<ArgumentOutOfRangeException>("altitude", () => GenericStylus.ToUnitCirclePoint(2, 0));
        GenericStylus[] pens = [new(), new()];
        Inputs.ReportStylus(new Stylus { Pressure = 0.5f });
        launch.Host.Frame();
        Assert.All(pens, pen => Assert.Equal(0.5f, pen.Pressure));
    }
}
