namespace Corvel.Video;

/// <summary>Where the picture of a film goes. It takes the film's shape with the first picture.</summary>
public abstract class VideoTarget : Component
{
    public Action<VideoTarget>? Modified;
    public FilmFit AspectRatio { get; private set; }
    public Vector2 Size { get; private set; }

    public abstract FilmPicture RenderMode { get; }
    public abstract Vector2 GetTargetSize();
    public abstract void SetScaledSize(Vector2 size);

    public void NotifyModified() => Modified?.Invoke(this);

    public virtual void Resize(Vector2 sourceSize, FilmFit aspectRatio = FilmFit.None)
    {
        AspectRatio = aspectRatio;
        Size = sourceSize;
        if (ScalingMethods.GetMethod(aspectRatio) is { } method)
            SetScaledSize(method(sourceSize, GetTargetSize()));
    }
}
