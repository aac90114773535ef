namespace Corvel.Flow.LoadingScreens;

public enum LoadingScreenMode
{
    Camera,
    RenderTexture,
}
