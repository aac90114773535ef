/*
 * Gives the visible size of the GUI camera and tests points against it. The properties call
 * CheckUpdateDimensions before reading the static fields, which hold the last measurement.
 */
using Corvel.Cameras;

namespace Corvel.UI;

/// <summary>What the GUI camera shows, in units of the world, with the middle at the origin.</summary>
public static class ScreenUtility
{
    /// <summary>
    /// Below zero stands for not yet measured, and is what a read returns while there is no GUI
    /// camera.
    /// </summary>
    static float s_screenHeight = -1;
    static float s_screenWidth = -1;

    public static float ScreenHeight
    {
        get
        {
            CheckUpdateDimensions();
            return s_screenHeight;
        }
    }
    public static float ScreenWidth
    {
        get
        {
            CheckUpdateDimensions();
            return s_screenWidth;
        }
    }
    public static float HalfScreenHeight => ScreenHeight / 2;
    public static float HalfScreenWidth => ScreenWidth / 2;

    public static bool IsPointOnScreen(Vector3 point, float edgeBuffer) =>
        MathF.Abs(point.X) <= HalfScreenWidth + edgeBuffer && MathF.Abs(point.Y) <= HalfScreenHeight + edgeBuffer;

    public static void CheckUpdateDimensions()
    {
        // Outside the editor a change of the camera's size or aspect goes unnoticed until
        // UpdateDimensions is called.
        if (App.IsEditor || s_screenHeight < 0 || s_screenWidth < 0)
            UpdateDimensions();
    }

    public static void UpdateDimensions()
    {
        if (CameraManager.Instance.GUICamera is { } camera)
        {
            // The orthographic size covers half the height, hence the doubling. A size of 3 and an
            // aspect of 2 give 6 by 12.
            s_screenHeight = 2 * camera.OrthographicSize;
            s_screenWidth = 2 * camera.OrthographicSize * camera.Aspect;
        }
    }
}
