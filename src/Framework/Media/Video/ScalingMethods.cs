namespace Corvel.Video;

/// <summary>How a picture takes its place in a room of another shape.</summary>
public static class ScalingMethods
{
    public delegate Vector2 ScalingMethod(Vector2 sourceSize, Vector2 targetSize);

    public static ScalingMethod? GetMethod(FilmFit aspectRatio) =>
        Enum.IsDefined(aspectRatio) ? (source, target) => FilmPlayer.SizeOf(source, target, aspectRatio) : null;

    public static float GetAspectRatio(Vector2 size) => size.X == 0 || size.Y == 0 ? 0 : size.X / size.Y;
}
